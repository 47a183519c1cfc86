import { useState } from 'react'
import { parseTypedNumber } from '@/core/format/number'
import { changesSince } from '@/data/edits'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import type { WorkshopBranch } from '@/data/workshop/operations/workshop-branch'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'

const clamped = (value: number, min: number, max: number) => String(Math.min(max, Math.max(min, value)))
const atLeast = (min: number) => number({ min, whole: true, message: 'تحقق من قيم الحجز والتجهيز' })

export function BranchSettingsDialog({ branch, answer }: { branch: WorkshopBranch } & Asked<true>) {
  const { settings } = branch
  const form = useFields(
    {
      capacity: clamped(settings.dailyCapacity, 1, 500),
      interval: clamped(settings.slotIntervalMinutes, 5, 240),
      lead: String(settings.bookingLeadMinutes),
      advance: clamped(settings.maxAdvanceDays, 1, 365),
      buffer: String(settings.defaultBufferMinutes),
      acceptsOnlineBookings: settings.acceptsOnlineBookings,
      allowTechnicianSelection: settings.allowTechnicianSelection,
      autoConfirmBookings: settings.autoConfirmBookings,
    },
    {
      capacity: number({ min: 1, max: 500, whole: true, message: 'الطاقة اليومية يجب أن تكون بين 1 و500' }),
      interval: number({ min: 5, max: 240, whole: true, message: 'فاصل المواعيد يجب أن يكون بين 5 و240 دقيقة' }),
      lead: atLeast(0),
      advance: atLeast(1),
      buffer: atLeast(0),
    },
  )

  const bodyOf = ({ capacity, interval, lead, advance, buffer, ...switches }: typeof form.values) => ({
    dailyCapacity: parseTypedNumber(capacity),
    slotIntervalMinutes: parseTypedNumber(interval),
    bookingLeadMinutes: parseTypedNumber(lead),
    maxAdvanceDays: parseTypedNumber(advance),
    defaultBufferMinutes: parseTypedNumber(buffer),
    ...switches,
  })
  const [changes] = useState(() => changesSince(bodyOf(form.values)))

  async function send(values: typeof form.values) {
    const stored = await workshopOperationsRepository.branch(branch.id)
    await workshopOperationsRepository.saveBranchSettings(branch.id, {
      ...(stored ? stored.settings : bodyOf(values)),
      ...changes(bodyOf(values)),
    })
  }

  return (
    <FormDialog
      wide
      title={`إعدادات ${branch.name}`}
      form={form}
      send={send}
      done="تم حفظ إعدادات التشغيل"
      answer={answer}
    >
      <AppTextField label="الطاقة اليومية" keyboard="number" {...form.field('capacity')} />
      <AppTextField label="فاصل المواعيد بالدقائق" keyboard="number" {...form.field('interval')} />
      <AppTextField label="مهلة الحجز المسبقة بالدقائق" keyboard="number" {...form.field('lead')} />
      <AppTextField label="أقصى حجز مسبق بالأيام" keyboard="number" {...form.field('advance')} />
      <AppTextField label="وقت التجهيز الافتراضي" keyboard="number" {...form.field('buffer')} />
      <div className="col-span-full">
        <AppSwitchRow label="قبول الحجز الإلكتروني" {...form.toggle('acceptsOnlineBookings')} />
        <AppSwitchRow label="السماح باختيار الفني" {...form.toggle('allowTechnicianSelection')} />
        <AppSwitchRow label="تأكيد الحجوزات تلقائيًا" {...form.toggle('autoConfirmBookings')} />
      </div>
    </FormDialog>
  )
}

import { parseTypedNumber } from '@/core/format/number'
import { showEdit } from '@/data/query/show-edit'
import { workshopBranchesQuery } from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import type { BranchSettings, WorkshopBranch } from '@/data/workshop/operations/workshop-branch'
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
      dailyCapacity: clamped(settings.dailyCapacity, 1, 500),
      slotIntervalMinutes: clamped(settings.slotIntervalMinutes, 5, 240),
      bookingLeadMinutes: String(settings.bookingLeadMinutes),
      maxAdvanceDays: clamped(settings.maxAdvanceDays, 1, 365),
      defaultBufferMinutes: String(settings.defaultBufferMinutes),
      acceptsOnlineBookings: settings.acceptsOnlineBookings,
      allowTechnicianSelection: settings.allowTechnicianSelection,
      autoConfirmBookings: settings.autoConfirmBookings,
    },
    {
      dailyCapacity: number({ min: 1, max: 500, whole: true, message: 'الطاقة اليومية يجب أن تكون بين 1 و500' }),
      slotIntervalMinutes: number({
        min: 5,
        max: 240,
        whole: true,
        message: 'فاصل المواعيد يجب أن يكون بين 5 و240 دقيقة',
      }),
      bookingLeadMinutes: atLeast(0),
      maxAdvanceDays: atLeast(1),
      defaultBufferMinutes: atLeast(0),
    },
  )

  async function send(values: typeof form.values, changes: Partial<typeof form.values>) {
    const typed = Object.entries(values).map(([name, value]) => [
      name,
      typeof value === 'string' ? parseTypedNumber(value) : value,
    ])
    const settings: BranchSettings = Object.fromEntries(typed)
    const changed = Object.keys(changes) as (keyof BranchSettings)[]
    await workshopOperationsRepository.saveBranchSettings(branch.id, settings, changed)
    showEdit(workshopBranchesQuery({ includeInactive: true }), branch.id, { settings })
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
      <AppTextField label="الطاقة اليومية" keyboard="number" {...form.field('dailyCapacity')} />
      <AppTextField label="فاصل المواعيد بالدقائق" keyboard="number" {...form.field('slotIntervalMinutes')} />
      <AppTextField label="مهلة الحجز المسبقة بالدقائق" keyboard="number" {...form.field('bookingLeadMinutes')} />
      <AppTextField label="أقصى حجز مسبق بالأيام" keyboard="number" {...form.field('maxAdvanceDays')} />
      <AppTextField label="وقت التجهيز الافتراضي" keyboard="number" {...form.field('defaultBufferMinutes')} />
      <div className="col-span-full">
        <AppSwitchRow label="قبول الحجز الإلكتروني" {...form.toggle('acceptsOnlineBookings')} />
        <AppSwitchRow label="السماح باختيار الفني" {...form.toggle('allowTechnicianSelection')} />
        <AppSwitchRow label="تأكيد الحجوزات تلقائيًا" {...form.toggle('autoConfirmBookings')} />
      </div>
    </FormDialog>
  )
}

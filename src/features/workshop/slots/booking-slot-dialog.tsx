import { parseTypedNumber } from '@/core/format/number'
import { recordChoices } from '@/core/texts/labels'
import { addDays, adenDay, adenMoment } from '@/core/time/aden-time'
import { serverNow } from '@/core/time/server-now'
import { personalDraft } from '@/data/auth/personal-draft'
import { showEdit } from '@/data/query/show-edit'
import {
  type BookingSlot,
  isAwaited,
  offeredAt,
  proposedStart,
  slotStatuses,
  timeAfter,
} from '@/data/workshop/operations/booking-slot'
import { bookingSlotsQuery } from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository as repository } from '@/data/workshop/operations/operations-repository'
import { type Named, onlyOne } from '@/data/workshop/operations/readers'
import type { WorkshopService } from '@/data/workshop/operations/service'
import type { Technician } from '@/data/workshop/operations/technician'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'

export const needsService = 'كل موعد يُفتح لخدمة. أضف خدمة أولًا، ثم مواعيدها.'
const incomplete = required('حدد الفرع والخدمة ووقت البداية والنهاية')

interface BookingSlotDialogProps extends Asked<string> {
  branches: Named[]
  services: WorkshopService[]
  technicians: Technician[]
  day: string
  slot?: BookingSlot
}

/** Answers with the day of the saved slot. */
export function BookingSlotDialog({ branches, services, technicians, day, slot, answer }: BookingSlotDialogProps) {
  const today = adenDay()
  const endOf = (startTime: string, serviceId: string) => {
    const service = services.find(one => serviceId && [one.id, one.internalId].includes(serviceId))
    return startTime && timeAfter(startTime, service?.durationMinutes ?? 60)
  }

  function valuesOf(slot?: BookingSlot) {
    const branchId = slot?.branchId ?? onlyOne(branches)
    const serviceId = slot?.serviceId ?? onlyOne(offeredAt(services, branchId))
    const { date, startTime } = slot?.startTime ? slot : proposedStart(day < today ? today : day)
    return {
      branchId,
      serviceId,
      technicianId: slot?.technicianId ?? '',
      date,
      startTime,
      endTime: slot?.endTime || endOf(startTime, serviceId),
      capacity: String(slot?.capacity ?? 1),
      status: slot?.status ?? 'AVAILABLE',
    }
  }

  const fewestPlaces = Math.max(1, slot?.bookedCount ?? 0)
  const form = useFields(
    valuesOf(slot),
    {
      branchId: incomplete,
      serviceId: incomplete,
      date: required(),
      startTime: (time, all) =>
        incomplete(time, all) || (!slot && adenMoment(all.date, time) <= serverNow() && 'اختر وقتًا مستقبليًا للموعد'),
      endTime: (time, all) =>
        incomplete(time, all) || (time <= all.startTime && 'وقت النهاية يجب أن يكون بعد وقت البداية'),
      capacity: number({ min: fewestPlaces, whole: true, message: `السعة يجب أن تكون على الأقل ${fewestPlaces}` }),
    },
    slot ? {} : { draft: personalDraft('brintova.new-slot') },
  )
  const { values } = form
  const offered = offeredAt(services, values.branchId)
  const { changes } = form
  const takesAway =
    changes.status === 'CLOSED' || ['date', 'startTime', 'branchId', 'serviceId'].some(name => name in changes)
  const leavesBookings = slot && takesAway && isAwaited(slot)

  function changeTiming(changes: Partial<typeof values>) {
    const { startTime, serviceId } = { ...values, ...changes }
    form.set({ ...changes, endTime: endOf(startTime, serviceId) || values.endTime })
  }

  function changeBranch(branchId: string) {
    const offered = offeredAt(services, branchId)
    const serviceId = offered.find(one => one.id === values.serviceId)?.id ?? onlyOne(offered)
    changeTiming({ branchId, serviceId, technicianId: '' })
  }

  async function send(typed: typeof values, changes: Partial<typeof values>) {
    const body = { ...typed, technicianId: typed.technicianId || null, capacity: parseTypedNumber(typed.capacity) ?? 1 }
    if (slot) {
      await repository.updateBookingSlot(slot.id, body, Object.keys(changes) as (keyof typeof body)[], slot.date)
      showEdit(bookingSlotsQuery({ date: slot.date }), slot.id, { ...typed, capacity: body.capacity })
    } else await repository.createBookingSlot(body)
    return typed.date
  }

  return (
    <FormDialog
      wide
      title={slot ? 'تعديل الموعد' : 'إضافة موعد متاح'}
      form={form}
      send={send}
      done="تم حفظ الموعد"
      lookIn="مواعيد التوفر"
      answer={answer}
      onDone={answer}
    >
      <AppDropdown
        label="الفرع"
        choices={recordChoices(branches)}
        heldLabel={slot?.branchName}
        {...form.field('branchId')}
        onChange={id => changeBranch(id ?? '')}
      />
      <AppDropdown
        label="الخدمة"
        choices={recordChoices(offered)}
        help={offered.length ? undefined : needsService}
        heldLabel={slot?.serviceName}
        {...form.field('serviceId')}
        onChange={id => changeTiming({ serviceId: id ?? '' })}
      />
      <AppDropdown
        label="الفني (اختياري)"
        choices={recordChoices(
          offeredAt(technicians, values.branchId).filter(one => one.isActive),
          'أي فني متاح',
        )}
        heldLabel={slot?.technicianName}
        {...form.choice('technicianId')}
      />
      <AppDateField
        label="اليوم"
        min={slot ? addDays(today, -730) : today}
        max={addDays(today, 730)}
        {...form.field('date')}
      />
      <div className="grid grid-cols-2 gap-3">
        <AppDateField
          kind="time"
          label="من"
          {...form.field('startTime')}
          onChange={startTime => changeTiming({ startTime })}
        />
        <AppDateField kind="time" label="إلى" {...form.field('endTime')} />
      </div>
      {leavesBookings && (
        <AppNotice live tone="warning" className="col-span-full">
          {`من حجز هذا الموعد يبقى على وقته وفرعه وخدمته: ${slot.date} ${slot.startTime}. اقترح عليه موعدًا بديلًا أو ألغِ حجزه من «الحجوزات».`}
        </AppNotice>
      )}
      <div className="grid grid-cols-2 gap-3">
        <AppTextField label="السعة" keyboard="number" {...form.field('capacity')} />
        <AppDropdown label="الحالة" choices={slotStatuses} {...form.choice('status')} />
      </div>
    </FormDialog>
  )
}

import { nothingLeft } from '@/core/http/body'
import { addDays, adenDay, adenMoment } from '@/core/time/aden-time'
import { serverNow } from '@/core/time/server-now'
import { adenIso } from '@/data/maintenance/appointments/appointment'
import type { ActionDetails } from '@/data/maintenance/appointments/appointments-repository'
import { zoneNote } from '@/features/shared/maintenance/appointment-cards'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'

interface RescheduleDialogProps extends Asked<true> {
  send: (details: ActionDetails) => Promise<void>
  isConfirmed: boolean
}

export function RescheduleDialog({ send, isConfirmed, answer }: RescheduleDialogProps) {
  const today = adenDay()
  const form = useFields(
    { day: addDays(today, 1), time: '09:00', reason: '' },
    {
      day: required(),
      time: (time, { day }) => !(adenMoment(day, time) > serverNow()) && 'اختر وقتًا مستقبليًا',
      reason: required(),
    },
  )
  return (
    <FormDialog
      title="اقتراح موعد بديل"
      message={isConfirmed && 'الحجز مؤكد. بعد الاقتراح لا يمكن تسجيل وصول العميل حتى يرد عليه.'}
      submitLabel="تأكيد"
      cancelLabel="تراجع"
      form={form}
      send={({ day, time, reason, ...rest }) => send({ ...nothingLeft(rest), reason, startsAt: adenIso(day, time) })}
      answer={answer}
    >
      <div className="grid grid-cols-2 items-start gap-3">
        <AppDateField label="اليوم" min={today} max={addDays(today, 365)} {...form.field('day')} />
        <AppDateField label="الوقت" kind="time" help={zoneNote()} {...form.field('time')} />
      </div>
      <AppTextField label="سبب إعادة الجدولة" lines={2} {...form.field('reason')} />
    </FormDialog>
  )
}

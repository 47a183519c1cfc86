import { adenDay, adenTime } from '@/core/time/aden-time'
import type { DayHours } from '@/core/time/week-hours'
import { type Appointment, momentOf } from '@/data/maintenance/appointments/appointment'
import { showEdit } from '@/data/query/show-edit'
import { workshopBranchesQuery } from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import { type WorkshopBranch, weekOf } from '@/data/workshop/operations/workshop-branch'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { WeekHoursField, weekHours } from '@/ui/field-groups/week-hours-field'
import { useFields } from '@/ui/fields/use-fields'
import { BookingsAhead } from '../bookings-ahead'
import { byDay, onEachDay, weekField } from '../week-fields'

const hasHours = weekHours()

function isOpenFor({ startsAt }: Appointment, week: readonly DayHours[]) {
  const moment = momentOf(startsAt)
  const hours = moment && week.find(one => one.dayOfWeek === new Date(adenDay(moment)).getUTCDay())
  if (!hours) return true
  return !hours.isClosed && hours.openTime <= adenTime(moment) && adenTime(moment) < hours.closeTime
}

export function BranchHoursDialog({ branch, answer }: { branch: WorkshopBranch } & Asked<true>) {
  const form = useFields(
    byDay(weekOf(branch)),
    onEachDay((day: DayHours, all) => hasHours([day], all)),
  )

  async function send(values: typeof form.values, changes: typeof form.changes) {
    const week = Object.values(values)
    if (week.every(day => day.isClosed)) throw new Error('يجب فتح يوم واحد على الأقل')
    await workshopOperationsRepository.saveBranchHours(branch.id, week, Object.keys(changes).map(Number))
    showEdit(workshopBranchesQuery({ includeInactive: true }), branch.id, { businessHours: week })
  }

  // A month of other hours, such as Ramadan, leaves people booked for a closed door.
  const isShutOut = (booking: Appointment) =>
    isOpenFor(booking, weekOf(branch)) && !isOpenFor(booking, Object.values(form.values))

  return (
    <FormDialog wide title={`ساعات ${branch.name}`} form={form} send={send} done="تم حفظ ساعات العمل" answer={answer}>
      <WeekHoursField {...weekField(form)} labels={{ opens: 'فتح', closes: 'إغلاق' }} />
      {Object.keys(form.changes).length > 0 && <BookingsAhead branchId={branch.id} where={isShutOut} />}
    </FormDialog>
  )
}

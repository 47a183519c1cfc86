import type { DayHours } from '@/core/time/week-hours'
import { showEdit } from '@/data/query/show-edit'
import { workshopBranchesQuery } from '@/data/workshop/operations/operations-queries'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import { type WorkshopBranch, weekOf } from '@/data/workshop/operations/workshop-branch'
import { BookingsAhead } from '@/features/shared/dependents/bookings-ahead'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { WeekHoursField, weekHours } from '@/ui/field-groups/week-hours-field'
import { useFields } from '@/ui/fields/use-fields'
import { byDay, isShutOut, onEachDay, weekField } from '../week-fields'

const hasHours = weekHours()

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

  return (
    <FormDialog
      wide
      title={`ساعات ${branch.name}`}
      form={form}
      send={send}
      done="تم حفظ ساعات العمل"
      dependents={
        form.changed && (
          <BookingsAhead branchId={branch.id} where={isShutOut(weekOf(branch), Object.values(form.values))} />
        )
      }
      answer={answer}
    >
      <div className="col-span-full">
        <WeekHoursField {...weekField(form)} labels={{ opens: 'فتح', closes: 'إغلاق' }} />
      </div>
    </FormDialog>
  )
}

import { useState } from 'react'
import { firstWhole } from '@/core/read/read'
import { type DayHours, fullWeek } from '@/core/time/week-hours'
import { changesSince } from '@/data/edits'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import type { WorkshopBranch } from '@/data/workshop/operations/workshop-branch'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { WeekHoursField, weekHours } from '@/ui/field-groups/week-hours-field'
import { useFields } from '@/ui/fields/use-fields'

export function BranchHoursDialog({ branch, answer }: { branch: WorkshopBranch } & Asked<true>) {
  const form = useFields(
    { week: fullWeek(branch.businessHours, { openTime: '08:00', closeTime: '17:00', closedDay: 5 }) },
    { week: weekHours() },
  )
  const byDay = (week: DayHours[]) => Object.fromEntries(week.map(day => [day.dayOfWeek, day]))
  const [changes] = useState(() => changesSince(byDay(form.values.week)))

  async function send({ week }: typeof form.values) {
    if (week.every(day => day.isClosed)) throw new Error('يجب فتح يوم واحد على الأقل')
    const { storedHours } = (await workshopOperationsRepository.branch(branch.id)) ?? branch
    const changed = changes(byDay(week))
    const rows = week.map(day => {
      const stored = storedHours.find(row => firstWhole(row, 'dayOfWeek') === day.dayOfWeek)
      return stored && !changed[day.dayOfWeek] ? stored : { ...stored, ...day }
    })
    await workshopOperationsRepository.saveBranchHours(branch.id, rows)
  }

  return (
    <FormDialog wide title={`ساعات ${branch.name}`} form={form} send={send} done="تم حفظ ساعات العمل" answer={answer}>
      <WeekHoursField {...form.field('week')} labels={{ opens: 'فتح', closes: 'إغلاق' }} />
    </FormDialog>
  )
}

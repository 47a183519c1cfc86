import type { ReactNode } from 'react'
import { recordChoices } from '@/core/texts/labels'
import { formatDay } from '@/core/time/dates'
import { workshopBranchesQuery } from '@/data/workshop/operations/operations-queries'
import { sectionLabel } from '@/data/workshop/sections/labels'
import type { Filters } from '@/shell/lists/use-filters'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { showSnack } from '@/ui/feedback/snack'
import { AppDateRangeField, type DateRange } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import FilterOffIcon from '~icons/material-symbols/filter-alt-off-outline'

interface FieldProps {
  value: string
  onChange: (value: string | null) => void
}

/** A few filters that stay in sight above a list. */
export function FilterRow({
  filters,
  children,
}: {
  filters: Pick<Filters<object>, 'active' | 'clear'>
  children: ReactNode
}) {
  return (
    <div className="mb-3 flex flex-wrap items-end gap-2">
      <div className="flex min-w-0 flex-[1_1_20rem] flex-wrap items-end gap-2 *:max-w-sm *:min-w-0 *:flex-[1_1_9rem]">
        {children}
      </div>
      {filters.active && (
        <AppButton small tone="ghost" icon={FilterOffIcon} label="مسح الفلاتر" onPress={filters.clear} />
      )}
    </div>
  )
}

export function StatusFilter({ codes, ...field }: FieldProps & { codes: readonly string[] }) {
  const statuses = codes.map(id => ({ id, name: sectionLabel(id) }))
  return <AppDropdown label="الحالة" choices={recordChoices(statuses, 'كل الحالات')} {...field} />
}

export function BranchFilter(field: FieldProps) {
  const branches = usePageData(workshopBranchesQuery())
  return <AppDropdown label="الفرع" choices={recordChoices(branches.data, 'كل الفروع المسموحة')} {...field} />
}

const firstDay = '2020-01-01'

/** While a year is being typed, the field passes through years such as 0020, which are nobody's filter. */
export const daysOf = ({ from, to }: DateRange) => ({ from: from < firstDay ? '' : from, to: to < firstDay ? '' : to })

export function DaysFilter({ value, onChange }: { value: DateRange; onChange: (days: DateRange) => void }) {
  function change(typed: DateRange) {
    const { from, to } = daysOf(typed)
    if (!from || !to || from <= to) return onChange({ from: typed.from, to: typed.to })
    showSnack(
      typed.from === value.from ? 'تاريخ النهاية يجب أن يلي تاريخ البداية' : 'تاريخ البداية يجب أن يسبق تاريخ النهاية',
    )
  }
  const lastDay = formatDay(new Date(Date.now() + 365 * 86_400_000))
  return <AppDateRangeField clearable min={firstDay} max={lastDay} value={value} onChange={change} />
}

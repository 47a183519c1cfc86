import type { DayRange } from '@/data/finance/day-range'
import type { Filters } from '@/shell/lists/use-filters'
import { AppDateRangeField } from '@/ui/fields/app-date-field'
import { AppDropdown } from '@/ui/fields/app-dropdown'

type Choices = readonly { value: string; label: string }[]

interface FilterFieldsProps<Values extends DayRange & Record<string, string>> {
  filters: Filters<Values>
  dropdowns: readonly (readonly [name: keyof Values & string, label: string, allLabel: string, choices: Choices])[]
  /** Names a chosen value that the loaded records no longer offer. */
  heldLabelOf: (name: keyof Values) => string
}

/** A dropdown for each filter, whose value "all" switches it off, and the range of days. */
export function FilterFields<Values extends DayRange & Record<string, string>>(props: FilterFieldsProps<Values>) {
  const { filters, dropdowns, heldLabelOf } = props
  const { from, to } = filters.values
  const set = (changes: object) => filters.set(changes as Partial<Values>)
  const year = new Date().getFullYear()
  return (
    <>
      {dropdowns.map(([name, label, allLabel, choices]) => (
        <AppDropdown<string>
          key={name}
          label={label}
          choices={[{ value: 'all', label: allLabel }, ...choices]}
          heldLabel={heldLabelOf(name)}
          value={filters.values[name]}
          onChange={value => set({ [name]: value ?? 'all' })}
        />
      ))}
      <AppDateRangeField
        clearable
        fromLabel="من تاريخ"
        toLabel="إلى تاريخ"
        min={`${year - 5}-01-01`}
        max={`${year + 1}-01-01`}
        value={{ from, to }}
        onChange={set}
      />
    </>
  )
}

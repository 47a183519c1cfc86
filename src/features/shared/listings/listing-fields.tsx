import type { ReactNode } from 'react'
import { AppDropdown } from '@/ui/fields/app-dropdown'

/** Fields side by side where there is room. */
export function Pair({ children }: { children: ReactNode }) {
  return <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,9rem),1fr))] gap-3">{children}</div>
}

/** The sections of a form, in two columns on a wide screen. */
export function FormColumns({ first, second }: { first: ReactNode; second: ReactNode }) {
  return (
    <div className="@container">
      <div className="grid grid-cols-1 items-start gap-4 *:grid *:grid-cols-1 *:gap-4 @3xl:grid-cols-2">
        <div>{first}</div>
        <div>{second}</div>
      </div>
    </div>
  )
}

const conditionChoices = [
  { value: 'NEW', label: 'جديد' },
  { value: 'USED', label: 'مستخدم' },
  { value: 'REFURBISHED', label: 'مجدد' },
]

interface ConditionFieldProps {
  label: string
  value: string
  onChange: (value: string | null) => void
}

export function ConditionField(props: ConditionFieldProps) {
  const held = conditionChoices.find(({ value }) => value === props.value.toUpperCase())
  return <AppDropdown choices={conditionChoices} heldLabel={held?.label ?? 'الحالة المحفوظة'} {...props} />
}

import { friendlyDate } from '@/data/orders/order-date'
import { AppFacts } from '@/ui/layout/app-facts'

export type Fact = readonly [label: string, value: string]

/** What is blank is told to be unknown. */
export function Facts({ facts }: { facts: readonly (Fact | false)[] }) {
  const known = facts.filter(fact => fact !== false)
  return <AppFacts facts={known.map(([label, value]) => [label, value.trim() || 'غير محدد'])} />
}

/** A fact that is left out when there is nothing to tell. */
export const ifAny = (label: string, value: string): Fact | false => value.trim() !== '' && [label, value]

interface AmountRowProps {
  label: string
  amount: string
  total?: boolean
  /** Drawn in green. */
  saved?: boolean
}

export function AmountRow({ label, amount, total, saved }: AmountRowProps) {
  return (
    <div
      className={
        total ? 'flex items-baseline justify-between gap-4 pt-3 text-lg font-bold' : 'flex justify-between gap-4 py-1.5'
      }
    >
      <dt className={total ? undefined : 'text-muted'}>{label}</dt>
      <dd className={total ? 'text-xl text-accent' : saved ? 'font-bold text-success' : 'font-bold'}>
        <bdi>{amount}</bdi>
      </dd>
    </div>
  )
}

/** A remark and when it was made. The time stands apart, or its digits would change places among Arabic words. */
export function NoteAndTime({ note, time, between }: { note: string; time: string; between: string }) {
  const written = friendlyDate(time, '')
  if (!note.trim() && !written) return null
  return (
    <div className="text-sm text-muted">
      {note}
      {note.trim() && written && between}
      <bdi>{written}</bdi>
    </div>
  )
}

import type { ReactNode } from 'react'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'

interface AppAmountRowProps {
  label: string
  amount: ReactNode
  /** The sum of the rows above: larger, under a line. */
  total?: boolean
  /** A discount or a refund, drawn in green. */
  saved?: boolean
}

/** One line of a bill: `<AppAmountRow total label="الإجمالي" amount={formatMoney(total, currency)} />` */
export function AppAmountRow({ label, amount, total, saved }: AppAmountRowProps) {
  return (
    <dl
      className={cx(
        'flex flex-wrap items-baseline justify-between gap-x-4',
        total ? 'mt-2 border-t border-line pt-3' : 'py-1.5',
      )}
    >
      <dt className={cx('min-w-0', total ? 'font-bold' : 'text-muted')}>{isolate(label)}</dt>
      <dd className={cx('ms-auto font-bold', total && 'text-xl text-primary-ink', saved && 'text-success')}>
        {isolate(amount)}
      </dd>
    </dl>
  )
}

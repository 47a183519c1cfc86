import { cx } from '@/ui/cx'

interface AppCommercePriceProps {
  amount: string
  currency?: string
  oldAmount?: string | null
  /** In a pill behind the price: a discount, or what it includes. */
  note?: string | null
  size?: 'small' | 'medium' | 'large'
}

const sizes = { small: 'text-base', medium: 'text-lg', large: 'text-2xl' }

export function AppCommercePrice({ amount, currency, oldAmount, note, size = 'medium' }: AppCommercePriceProps) {
  return (
    <span className="inline-flex flex-wrap items-baseline gap-x-2 gap-y-1">
      <bdi className={cx('font-bold text-primary-ink', sizes[size])}>
        {amount}
        {currency?.trim() && <span className="ms-1 text-[0.75em]">{currency}</span>}
      </bdi>
      {oldAmount?.trim() && (
        <del className="text-sm text-muted">
          <bdi>{oldAmount}</bdi>
        </del>
      )}
      {note?.trim() && (
        <bdi className="rounded-full bg-danger-soft px-2 py-0.5 text-xs font-bold text-danger">{note}</bdi>
      )}
    </span>
  )
}

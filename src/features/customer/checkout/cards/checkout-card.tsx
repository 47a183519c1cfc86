import type { ReactNode } from 'react'
import { AppCard } from '@/ui/cards/app-card'
import type { AppCardStatusTone } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import { useHeld } from '@/ui/fields/use-held'
import type { Icon } from '@/ui/icon'
import type { CheckoutSection } from '../flow/order-checks'

interface CheckoutCardProps {
  title: string
  /** By this the page finds the card when something in it is missing. */
  section?: CheckoutSection
  edge?: AppCardStatusTone
  children: ReactNode
}

export function CheckoutCard({ title, section, edge, children }: CheckoutCardProps) {
  return (
    <AppCard label={title} edge={edge}>
      <h2 id={section && `checkout-${section}`} className="mb-4 scroll-mt-20 text-lg leading-snug font-bold">
        {title}
      </h2>
      <div className="grid grid-cols-1 gap-4">{children}</div>
    </AppCard>
  )
}

export function PolicyRow({ icon: Icon, text }: { icon: Icon; text: string }) {
  return (
    <p className="flex items-start gap-3">
      <Icon aria-hidden className="mt-0.5 size-5 shrink-0 text-primary-ink" />
      <span className="min-w-0">{text}</span>
    </p>
  )
}

interface ChoiceTileProps {
  icon: Icon
  title: string
  text?: string
  selected: boolean
  /** Without it the choice is not to be had. */
  onChoose?: () => void
}

/** One of few ways, to be seen side by side. */
export function ChoiceTile({ icon: Icon, title, text, selected, onChoose }: ChoiceTileProps) {
  const held = useHeld()
  return (
    <label
      className={cx(
        'relative flex items-start gap-2 rounded-field border p-3 outline-primary transition has-focus-visible:outline-2',
        selected ? 'border-primary bg-primary-soft/60' : 'border-line',
        onChoose ? 'cursor-pointer' : 'opacity-60',
      )}
    >
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-2 font-bold">
          <Icon aria-hidden className={cx('size-5 shrink-0', selected ? 'text-primary-ink' : 'text-muted')} />
          {title}
        </span>
        {text && <span className="mt-1 block text-sm text-muted">{text}</span>}
      </span>
      <input
        type="radio"
        checked={selected}
        disabled={!onChoose}
        onChange={held(() => onChoose?.())}
        className="mt-0.5 size-5 shrink-0 cursor-[inherit] appearance-none rounded-full border-2 border-muted/70 outline-none transition-all checked:border-6 checked:border-primary"
      />
    </label>
  )
}

import { cx } from '@/ui/cx'

interface StageBarProps {
  label: string
  stages: readonly string[]
  /** Counted from 0; below that, no stage is reached. */
  current: number
  /** The way ended badly at the current stage. */
  stopped?: boolean
  /** A thin line without words, beside a status that says the same. */
  slim?: boolean
}

/** How far an order or a shipment has got, low enough for a card of a list. */
export function StageBar({ label, stages, current, stopped, slim }: StageBarProps) {
  return (
    <ol aria-label={label} aria-hidden={slim} className="flex gap-1 text-center text-xs">
      {stages.map((stage, index) => {
        const isCurrent = index === current
        const reached = stopped ? (isCurrent ? 'bg-danger' : 'bg-field') : 'bg-primary'
        return (
          <li
            key={stage}
            aria-current={isCurrent ? 'step' : undefined}
            className={cx(
              'min-w-0 flex-1',
              isCurrent ? ['font-bold', stopped ? 'text-danger' : 'text-primary-ink'].join(' ') : 'text-muted',
            )}
          >
            <span
              className={cx('block rounded-full', slim ? 'h-1' : 'mb-1 h-1.5', index <= current ? reached : 'bg-line')}
            />
            {!slim && stage}
          </li>
        )
      })}
    </ol>
  )
}

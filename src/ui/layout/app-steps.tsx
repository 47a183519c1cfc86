import { cx } from '@/ui/cx'
import CheckIcon from '~icons/material-symbols/check-rounded'

interface AppStepsProps {
  /** The accessible name of the whole row. */
  label: string
  steps: readonly string[]
  /** Counted from 1. */
  current: number
}

/** Where the person is in a flow of a few steps, in one low row. */
export function AppSteps({ label, steps, current }: AppStepsProps) {
  return (
    <ol aria-label={label} className="flex max-w-xl flex-wrap items-center gap-2 text-sm">
      {steps.map((name, index) => {
        const step = index + 1
        return (
          <li
            key={name}
            aria-current={step === current ? 'step' : undefined}
            className={cx(
              'flex items-center gap-1.5 not-last:grow not-last:after:h-0.5 not-last:after:grow not-last:after:bg-line',
              step > current ? 'text-muted' : 'font-bold text-primary-ink',
            )}
          >
            <span
              aria-hidden
              className={cx(
                'grid size-[1.7em] shrink-0 place-items-center rounded-full leading-none',
                step > current ? 'bg-sunken' : step === current ? 'bg-primary text-on-primary' : 'bg-primary-soft',
              )}
            >
              {step < current ? <CheckIcon /> : step}
            </span>
            {name}
          </li>
        )
      })}
    </ol>
  )
}

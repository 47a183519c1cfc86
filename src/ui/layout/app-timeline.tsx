import type { ReactNode } from 'react'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'
import CheckIcon from '~icons/material-symbols/check-rounded'
import CloseIcon from '~icons/material-symbols/close-rounded'

export interface TimelineStep {
  title: ReactNode
  note?: ReactNode
  /** Already written as the page writes its times. */
  time?: string
  /** False for a step that is still to come; what has happened needs no mark. */
  done?: boolean
  /** A step that ended badly: refused, cancelled, not delivered. */
  failed?: boolean
}

/** What happened to a record, or the way it has to go: `<AppTimeline steps={[{ title, note, time, done }]} />` */
export function AppTimeline({ steps }: { steps: readonly TimelineStep[] }) {
  const next = steps.findIndex(step => step.done === false)
  return (
    <ol className="mt-2">
      {steps.map(({ title, note, time, done = true, failed }, index) => {
        const Mark = failed ? CloseIcon : done && CheckIcon
        const waiting = index === next ? 'border-2 border-primary' : 'border-2 border-field'
        return (
          <li
            // biome-ignore lint/suspicious/noArrayIndexKey: steps have no state
            key={index}
            aria-current={index === next ? 'step' : undefined}
            className="relative flex gap-3 pb-4 last:pb-0"
          >
            {index < steps.length - 1 && <span className="absolute start-[11px] top-6 bottom-0 w-0.5 bg-line" />}
            <span
              className={cx(
                'grid size-6 shrink-0 place-items-center rounded-full text-surface',
                failed ? 'bg-danger' : done ? 'bg-success' : waiting,
              )}
            >
              {Mark && <Mark aria-hidden className="size-4" />}
            </span>
            <div className="min-w-0 flex-1">
              <div className="flex flex-wrap items-baseline gap-x-3">
                <span className={cx('min-w-0', done || index === next ? 'font-bold' : 'text-muted')}>
                  {isolate(title)}
                </span>
                {time && <span className="text-sm text-muted">{isolate(time)}</span>}
              </div>
              {note && <div className="text-sm whitespace-pre-line text-muted">{isolate(note)}</div>}
            </div>
          </li>
        )
      })}
    </ol>
  )
}

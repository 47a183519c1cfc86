import type { ReactNode } from 'react'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'

export type Fact = readonly [label: string, value: ReactNode]

interface AppFactsProps {
  facts: readonly (Fact | false | null | undefined)[]
  /** Stands for a blank value. */
  blank?: string
  /** Smaller and closer, inside the card of a list. */
  dense?: boolean
}

export const isBlank = (value: ReactNode) =>
  value == null || value === false || (typeof value === 'string' && !value.trim())

/** A fact that is left out when its value is blank. */
export const ifAny = (label: string, value: ReactNode): Fact | false => !isBlank(value) && [label, value]

/**
 * Values beside their labels, in as many columns as there is room for.
 *
 *   <AppFacts facts={[['المتجر', order.storeName], ifAny('ملاحظة', order.note), isPaid && ['دُفع في', paidAt]]} />
 */
export function AppFacts({ facts, blank = 'غير محدد', dense }: AppFactsProps) {
  return (
    <dl className={cx('grid grid-cols-[repeat(auto-fill,minmax(min(100%,19rem),1fr))] gap-x-8', dense && 'text-sm')}>
      {facts.map((fact, index) => {
        if (!fact) return null
        const [label, value] = fact
        const isLong = typeof value === 'string' && value.length > 60
        return (
          <div
            // biome-ignore lint/suspicious/noArrayIndexKey: two facts may have the same label
            key={index}
            className={cx(
              'flex flex-wrap items-baseline gap-x-3',
              dense ? 'py-0.5' : 'py-1.5',
              isLong && 'col-span-full',
            )}
          >
            <dt className="w-[min(100%,max(5.5rem,min(38%,7.5rem)))] shrink-0 text-sm text-muted">{isolate(label)}</dt>
            <dd
              className={cx(
                'min-w-0 flex-[1_1_7rem] whitespace-pre-line',
                isBlank(value) ? 'text-muted' : !isLong && 'font-bold',
              )}
            >
              {isBlank(value) ? blank : isolate(value)}
            </dd>
          </div>
        )
      })}
    </dl>
  )
}

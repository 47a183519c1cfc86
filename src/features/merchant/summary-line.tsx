import type { ReactNode } from 'react'
import { cx } from '@/ui/cx'
import { AppSkeletonBox } from '@/ui/feedback/skeletons'
import { isolate } from '@/ui/text/isolate'

interface SummaryLineProps {
  /** Stands before the figures where there is room; on a phone the top bar says much the same. */
  title: string
  /** Under the title. */
  subtitle?: string
  /** `colour` is a class such as "text-warning". */
  figures: readonly (readonly [figure: string | number, caption: string, colour?: string | false])[]
  /** One small button. */
  action?: ReactNode
}

/** What a list comes to, in one low line, so that its rows begin soon; on a phone the figures scroll sideways. */
export function SummaryLine({ title, subtitle, figures, action }: SummaryLineProps) {
  return (
    <section data-theme="dark" className="flex items-center gap-x-5 rounded-card bg-dark-card px-4 py-2 text-ink">
      <div className="max-w-40 shrink-0 max-xl:sr-only">
        <h2 className="font-bold">{title}</h2>
        {subtitle && <p className="text-xs text-white/80">{isolate(subtitle)}</p>}
      </div>
      <dl
        aria-label={title}
        // It scrolls, and keys must reach what is out of sight.
        tabIndex={0}
        className="-mx-3 flex min-w-0 flex-1 justify-between gap-x-5 overflow-x-auto fade-sides px-3 whitespace-nowrap [scrollbar-width:none]"
      >
        {figures.map(([figure, caption, colour]) => (
          <div key={caption} className="flex flex-col-reverse">
            <dt className="text-xs leading-tight text-white/80">{isolate(caption)}</dt>
            <dd className={cx('text-base leading-tight font-bold', colour)}>{isolate(figure)}</dd>
          </div>
        ))}
      </dl>
      {action}
    </section>
  )
}

/** As high as the line, until its figures are there: they would push the search away from under a finger. */
export const SummaryLinePlace = () => <AppSkeletonBox className="h-12.75" />

import { AppCard } from '@/ui/cards/app-card'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'

interface FiguresProps {
  /** `alarm` is a class such as "text-danger", worn while the figure is not zero. */
  figures: readonly (readonly [label: string, value: number | string, alarm?: string])[]
}

/** Up to five figures in one row; more take rows of four on a phone, and sums rows of three: no digit may slip to a second line. */
export function FigureRow({ figures }: FiguresProps) {
  const hasSums = figures.some(([, value]) => String(value).length > 6)
  const columns =
    figures.length > 5
      ? 'grid-cols-4 md:grid-cols-8'
      : cx('auto-cols-fr', hasSums ? 'max-md:grid-cols-3 md:grid-flow-col' : 'grid-flow-col')
  return (
    <dl className={cx('grid gap-x-1 gap-y-2 text-center', columns)}>
      {figures.map(([label, value, alarm]) => (
        <div key={label} className="flex min-w-0 flex-col-reverse justify-end">
          <dt className="text-xs leading-tight text-muted">{label}</dt>
          <dd className={cx('font-bold', value !== 0 && alarm)}>{isolate(value)}</dd>
        </div>
      ))}
    </dl>
  )
}

/** A stock page's totals, low enough to leave the list in sight on a phone. */
export function StockFigures({ figures }: FiguresProps) {
  return (
    <AppCard padding="p-2">
      <FigureRow figures={figures} />
    </AppCard>
  )
}

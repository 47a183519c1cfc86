import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'

/** `colour` is a class such as "text-warning". */
type Figure = readonly [figure: string | number, caption: string, colour?: string]

/** Up to four or five figures inside `AppCommerceHero`, in one row, each above its caption. */
export function AppHeroFigures({ figures }: { figures: readonly Figure[] }) {
  return (
    <dl className="flex flex-wrap gap-x-3 gap-y-1">
      {figures.map(([figure, caption, colour]) => (
        <div key={caption} className="flex max-w-full flex-[1_1_3.25rem] flex-col-reverse justify-end">
          <dt className="text-xs leading-tight text-white/80">{isolate(caption)}</dt>
          <dd
            className={cx('text-sm font-bold sm:text-base', String(figure).length < 15 && 'whitespace-nowrap', colour)}
          >
            {isolate(figure)}
          </dd>
        </div>
      ))}
    </dl>
  )
}

import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'

/** `colour` is a class such as "text-warning". */
type Figure = readonly [figure: string | number, caption: string, colour?: string]

/** Figures, each above its caption, mostly in `AppCommerceHero`: up to six in one row, more in two rows of even columns. */
export function AppHeroFigures({ figures }: { figures: readonly Figure[] }) {
  const columns = `repeat(auto-fill, minmax(max(3.25rem, ${100 / Math.ceil(figures.length / 2)}% - 0.75rem), 1fr))`
  return (
    <dl
      className={cx('gap-x-3 gap-y-1', figures.length > 6 ? 'grid' : 'flex flex-wrap')}
      style={{ gridTemplateColumns: columns }}
    >
      {figures.map(([figure, caption, colour]) => (
        <div key={caption} className="flex max-w-full flex-[1_1_3.25rem] flex-col-reverse justify-end">
          <dt className="text-xs leading-tight opacity-80">{isolate(caption)}</dt>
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

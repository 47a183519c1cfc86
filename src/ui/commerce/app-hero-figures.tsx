import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'
import { useWide } from '@/ui/use-wide'

/** `colour` is a class such as "text-warning". */
type Figure = readonly [figure: string | number, caption: string, colour?: string]

/**
 * Figures, each above its caption, mostly in `AppCommerceHero`. On a phone they are one row that scrolls sideways;
 * elsewhere more than six stand in two rows of even columns.
 */
export function AppHeroFigures({ figures }: { figures: readonly Figure[] }) {
  const columns = `repeat(auto-fill, minmax(max(3.25rem, ${100 / Math.ceil(figures.length / 2)}% - 0.75rem), 1fr))`
  const isWide = useWide()
  return (
    <dl
      // On a phone it scrolls, and keys must reach what is out of sight.
      tabIndex={isWide ? undefined : 0}
      className={cx(
        'gap-x-3 gap-y-1 max-sm:-mx-4 max-sm:flex max-sm:justify-between max-sm:overflow-x-auto max-sm:px-4 max-sm:whitespace-nowrap max-sm:[scrollbar-width:none] max-sm:fade-sides',
        figures.length > 6 ? 'sm:grid' : 'sm:flex sm:flex-wrap',
      )}
      style={{ gridTemplateColumns: columns }}
    >
      {figures.map(([figure, caption, colour]) => (
        <div key={caption} className="flex shrink-0 flex-col-reverse justify-end sm:max-w-full sm:flex-[1_1_3.25rem]">
          <dt className="text-xs leading-tight opacity-80">{isolate(caption)}</dt>
          <dd
            className={cx(
              'text-sm leading-tight font-bold sm:text-base',
              String(figure).length < 15 && 'whitespace-nowrap',
              colour,
            )}
          >
            {isolate(figure)}
          </dd>
        </div>
      ))}
    </dl>
  )
}

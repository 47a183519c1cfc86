import { cx } from '@/ui/cx'

type Figure = readonly [figure: string | number, caption: string, colour?: string]

/** How things stand, inside a hero: three or four figures, each with what it tells below it. */
export function AppHeroFigures({ figures }: { figures: readonly Figure[] }) {
  const isOdd = figures.length % 2 === 1
  return (
    <dl
      className={cx(
        'grid grid-cols-2 gap-x-4 gap-y-3',
        isOdd ? '*:last:col-span-full sm:grid-cols-3 sm:*:last:col-span-1' : 'lg:grid-cols-4',
      )}
    >
      {figures.map(([figure, caption, colour]) => (
        <div key={caption} className="flex flex-col-reverse justify-end">
          <dt className="text-xs text-white/75">{caption}</dt>
          <dd className="font-bold">
            <bdi className={colour}>{figure}</bdi>
          </dd>
        </div>
      ))}
    </dl>
  )
}

import type { ReactNode } from 'react'
import { cx } from '@/ui/cx'
import { inGroups, useNearScreen } from '@/ui/lists/use-near-screen'

interface AppAnimatedListViewProps<Item extends object> {
  items: readonly Item[]
  /** Draws one item, with its key, as in `map`. */
  children: (item: Item, index: number) => ReactNode
  /** About how tall one item is, in pixels: the page's length is guessed from it until the items were in sight. */
  height?: number
  /** Classes such as "sm:grid-cols-2"; up to three columns. */
  columns?: string
}

/**
 * A long list of cards that draws only what is near the screen: a group of six that is far away is an empty box of the
 * height it had. Most pages want `AppList`, which stands on this.
 */
export function AppAnimatedListView<Item extends object>(props: AppAnimatedListViewProps<Item>) {
  const { items, children, height = 160, columns } = props
  return (
    <div className="grid animate-enter grid-cols-1 gap-3">
      {inGroups(items, 6).map(({ start, first, items: group }) => (
        <Group key={start} first={first} isNearAtStart={start < 12} guess={group.length * height} columns={columns}>
          {() => group.map((item, index) => children(item, start + index))}
        </Group>
      ))}
    </div>
  )
}

interface GroupProps {
  first: object
  isNearAtStart: boolean
  guess: number
  columns?: string
  children: () => ReactNode
}

function Group({ first, isNearAtStart, guess, columns, children }: GroupProps) {
  const { ref, isNear, height = guess } = useNearScreen<HTMLDivElement>(first, isNearAtStart)
  return (
    <div
      data-rows
      ref={ref}
      className={cx(isNear && 'grid grid-cols-1 gap-3', isNear && columns)}
      style={isNear ? undefined : { height: `${height}px` }}
    >
      {isNear && children()}
    </div>
  )
}

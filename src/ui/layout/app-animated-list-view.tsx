import { type ReactElement, type RefObject, useLayoutEffect, useReducer, useRef } from 'react'
import { cx } from '@/ui/cx'
import { inGroups, useNearScreen } from '@/ui/lists/use-near-screen'

interface AppAnimatedListViewProps<Item extends object> {
  items: readonly Item[]
  /** Draws one item, with its key, as in `map`. */
  children: (item: Item, index: number) => ReactElement
  /** About how tall one item is, in pixels: the page's length is guessed from it until the items were in sight. */
  height?: number
  /** Classes such as "sm:grid-cols-2"; up to three columns. */
  columns?: string
  /** How many items are drawn together. Six fill the rows of one, two or three columns. */
  groupSize?: number
}

/**
 * A long list of cards that draws only what is near the screen: a group that is far away is an empty box of the
 * height it had. Most pages want `AppList`, which stands on this.
 */
export function AppAnimatedListView<Item extends object>(props: AppAnimatedListViewProps<Item>) {
  const { items, children, height = 160, columns, groupSize = 6 } = props
  return (
    <div className="grid animate-enter grid-cols-1 gap-3">
      {inGroups(items, groupSize).map(({ start, first, items: group }) => (
        <Group
          key={start}
          first={first}
          isNearAtStart={start === 0 || items.length <= 12}
          guess={group.length * height}
          columns={columns}
        >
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
  children: () => ReactElement[]
}

function Group({ first, isNearAtStart, guess, columns, children }: GroupProps) {
  const { ref, isNear, height = guess } = useNearScreen<HTMLDivElement>(first, isNearAtStart)
  const cards = isNear ? children() : []
  const waits = useWaitingOutOfSight(cards, ref)
  const isDrawn = isNear && !waits
  return (
    <div
      data-rows
      ref={ref}
      className={cx(isDrawn && 'grid grid-cols-1 gap-3', isDrawn && columns)}
      style={isDrawn ? undefined : { height: `${height}px` }}
    >
      {isDrawn && cards}
    </div>
  )
}

const restBeforeDrawing = 250

/**
 * A search or a filter replaces all cards of a group at once. Below the screen the new ones wait until the list has
 * rested, so that a cheap phone first draws those in sight and stays free for the next letter.
 */
function useWaitingOutOfSight(cards: ReactElement[], box: RefObject<HTMLElement | null>) {
  const drawn = useRef<ReactElement['key'][]>([])
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  const keys = cards.map(card => card.key)
  const areAllNew = keys.length > 0 && drawn.current.length > 0 && !keys.some(key => drawn.current.includes(key))
  const waits = areAllNew && (box.current?.getBoundingClientRect().top ?? 0) > innerHeight
  if (!waits) drawn.current = keys

  useLayoutEffect(() => {
    if (!waits) return
    const timer = setTimeout(() => {
      drawn.current = []
      redraw()
    }, restBeforeDrawing)
    return () => clearTimeout(timer)
  })
  return waits
}

import type { ReactElement } from 'react'
import { cx } from '@/ui/cx'
import type { RowKey } from '@/ui/lists/row-window'
import { useRowWindow } from '@/ui/lists/use-row-window'

interface AppAnimatedListViewProps<Item extends object> {
  /** The list's accessible name, where the page has several. */
  label?: string
  items: readonly Item[]
  keyOf: (item: Item) => RowKey
  /** Draws one item as one element, with its key, as in `map`. */
  children: (item: Item, index: number) => ReactElement
  /** About how tall one item is, in pixels: the page's length is guessed from it until the items were in sight. */
  height?: number
  /** Classes such as "sm:grid-cols-2". */
  columns?: string
}

/** A long list of cards that draws only what is near the screen. Most pages want `AppList`, which stands on this. */
export function AppAnimatedListView<Item extends object>(props: AppAnimatedListViewProps<Item>) {
  const { label, items, keyOf, children, height = 160, columns } = props
  const { box, elements, before, after } = useRowWindow<Item, HTMLDivElement>({
    label,
    rows: items,
    keyOf,
    draw: children,
    guess: height,
    short: 12,
  })
  return (
    <div className="animate-enter">
      <div style={before} />
      <div data-rows ref={box} className={cx('grid grid-cols-1 gap-3', columns)}>
        {elements}
      </div>
      <div style={after} />
    </div>
  )
}

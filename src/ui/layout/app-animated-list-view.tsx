import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { cx } from '@/ui/cx'

const groupSize = 6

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
 * A long list that draws only what is near the screen. It comes in groups: one that is far away is an empty box of the
 * height it had, so a thousand orders cost no more than the few that show.
 */
export function AppAnimatedListView<Item extends object>(props: AppAnimatedListViewProps<Item>) {
  const { items, children, height = 160, columns } = props
  const starts = Array.from({ length: Math.ceil(items.length / groupSize) }, (_, group) => group * groupSize)
  return (
    <div className="grid animate-enter grid-cols-1 gap-3">
      {starts.map(start => {
        const group = items.slice(start, start + groupSize)
        const first = group[0]
        return (
          first && (
            <Group key={start} first={first} near={start < 12} height={group.length * height} columns={columns}>
              {() => group.map((item, index) => children(item, start + index))}
            </Group>
          )
        )
      })}
    </div>
  )
}

/** By the first item of a group, so that a page opened again is as long as it was and the old place can be found. */
const heights = new WeakMap<object, number>()

interface GroupProps {
  first: object
  near: boolean
  height: number
  columns?: string
  children: () => ReactNode
}

function Group({ first, near: nearAtStart, height, columns, children }: GroupProps) {
  const box = useRef<HTMLDivElement>(null)
  const [near, setNear] = useState(nearAtStart)
  const now = useRef({ first, near })
  now.current = { first, near }

  useLayoutEffect(() => {
    const element = box.current
    if (!element) return
    const observer = new IntersectionObserver(
      ([entry]) => {
        if (!entry) return
        if (now.current.near && !entry.isIntersecting) heights.set(now.current.first, entry.boundingClientRect.height)
        setNear(entry.isIntersecting)
      },
      { rootMargin: '1200px 0px' },
    )
    observer.observe(element)
    return () => {
      observer.disconnect()
      if (now.current.near) heights.set(now.current.first, element.offsetHeight)
    }
  }, [])

  return (
    <div
      ref={box}
      className={cx(near && 'grid grid-cols-1 gap-3', near && columns)}
      style={near ? undefined : { height: `${heights.get(first) ?? height}px` }}
    >
      {near && children()}
    </div>
  )
}

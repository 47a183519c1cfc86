import { type ReactNode, useEffect, useRef, useState } from 'react'
import { cx } from '@/ui/cx'

const groupSize = 10

interface AppAnimatedListViewProps<Item> {
  items: readonly Item[]
  keyOf: (item: Item) => string | number
  children: (item: Item, index: number) => ReactNode
  /** About how tall one item is, in pixels; the page's length is guessed from it until the items were in sight. */
  height?: number
  className?: string
}

/**
 * A long list that draws only what is near the screen. It comes in groups: one that is far away is an empty box of the
 * height it had, so a thousand orders cost no more than the few that show.
 */
export function AppAnimatedListView<Item>(props: AppAnimatedListViewProps<Item>) {
  const { items, keyOf, children, height = 160, className = 'space-y-3' } = props
  const groups = Math.ceil(items.length / groupSize)
  return (
    <div className={className}>
      {Array.from({ length: groups }, (_, group) => {
        const first = group * groupSize
        const own = items.slice(first, first + groupSize)
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: a group is a place in the list, whatever stands there
          <Group key={group} near={group < 2} height={own.length * height} className={className}>
            {() =>
              own.map((item, index) => (
                <div key={keyOf(item)} className="animate-enter">
                  {children(item, first + index)}
                </div>
              ))
            }
          </Group>
        )
      })}
    </div>
  )
}

interface GroupProps {
  near: boolean
  height: number
  className: string
  children: () => ReactNode
}

function Group({ near: nearAtStart, height, className, children }: GroupProps) {
  const box = useRef<HTMLDivElement>(null)
  const [near, setNear] = useState(nearAtStart)
  const measured = useRef(height)

  useEffect(() => {
    const element = box.current
    if (!element) return
    const observer = new IntersectionObserver(
      ([entry]) => {
        if (!entry) return
        if (!entry.isIntersecting) measured.current = entry.boundingClientRect.height
        setNear(entry.isIntersecting)
      },
      { rootMargin: '1200px 0px' },
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  return (
    <div ref={box} className={cx(near && className)} style={near ? undefined : { height: `${measured.current}px` }}>
      {near && children()}
    </div>
  )
}

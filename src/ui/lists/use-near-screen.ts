import { useLayoutEffect, useRef, useState } from 'react'

/** Kept by a group's first item, so that a page opened again is as long as it was and scrolls back to the old place. */
const heights = new WeakMap<object, number>()

/** The items in groups of `size`. */
export const inGroups = <Item>(items: readonly Item[], size: number) =>
  items.flatMap((first, start) => (start % size ? [] : [{ start, first, items: items.slice(start, start + size) }]))

/**
 * For one group of a long list: whether it is near enough to the screen to be drawn, and otherwise the height that its
 * empty box had when it last was. `ref` belongs on that box.
 */
export function useNearScreen<Box extends HTMLElement>(first: object, isNearAtStart: boolean) {
  const ref = useRef<Box>(null)
  const [isNear, setNear] = useState(isNearAtStart)
  const latest = useRef({ first, isNear })
  latest.current = { first, isNear }

  useLayoutEffect(() => {
    const box = ref.current
    if (!box) return
    const keepHeight = () => {
      if (latest.current.isNear && box.offsetHeight) heights.set(latest.current.first, box.offsetHeight)
    }
    const observer = new IntersectionObserver(
      entries => {
        const isNearNow = entries.at(-1)?.isIntersecting === true
        if (!isNearNow) keepHeight()
        setNear(isNearNow)
      },
      { rootMargin: '1200px 0px' },
    )
    observer.observe(box)
    return () => {
      observer.disconnect()
      keepHeight()
    }
  }, [])

  return { ref, isNear, height: heights.get(first) }
}

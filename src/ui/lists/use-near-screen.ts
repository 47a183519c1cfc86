import { useLayoutEffect, useRef, useState } from 'react'

/** Kept by a group's first item, so that a page opened again is as long as it was and scrolls back to the old place. */
const heights = new WeakMap<object, number>()

const listeners = new WeakMap<Element, (isNear: boolean) => void>()
let observer: IntersectionObserver | undefined

/** One observer for all boxes: a list has hundreds, and an observer each would make opening it slow. */
function watchNearness(box: Element, listener: (isNear: boolean) => void) {
  observer ??= new IntersectionObserver(
    entries => {
      for (const { target, isIntersecting } of entries) listeners.get(target)?.(isIntersecting)
    },
    { rootMargin: '1200px 0px' },
  )
  listeners.set(box, listener)
  observer.observe(box)
  return () => {
    listeners.delete(box)
    observer?.unobserve(box)
  }
}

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
    const stop = watchNearness(box, isNearNow => {
      if (!isNearNow) keepHeight()
      setNear(isNearNow)
    })
    return () => {
      stop()
      keepHeight()
    }
  }, [])

  return { ref, isNear, height: heights.get(first) }
}

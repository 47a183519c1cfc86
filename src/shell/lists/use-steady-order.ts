import { type PointerEvent, useEffect, useMemo, useRef, useState } from 'react'

const restsAfter = 3000

interface Held {
  view: string
  places: ReadonlyMap<string, number>
}

/**
 * Keeps rows in their places while a mouse is over the list or a finger has just touched it, so that a poll does not
 * push another record under it. What the rows say stays live; new ones wait at the end, and one that no longer passes
 * the filters stays as long as it is among `all`. `view` names the tab and filters: another view starts afresh.
 */
export function useSteadyOrder<Row extends { id: string }>(shown: readonly Row[], view: string, all = shown) {
  const [held, setHeld] = useState<Held | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  function releaseSoon() {
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setHeld(null), restsAfter)
  }

  function hold() {
    setHeld(now => (now?.view === view ? now : { view, places: new Map(shown.map((row, place) => [row.id, place])) }))
    releaseSoon()
  }

  function point(event: PointerEvent) {
    hold()
    if (event.pointerType === 'mouse') clearTimeout(timer.current)
  }

  const rows = useMemo(() => {
    if (held?.view !== view) return shown
    const { places } = held
    const placeOf = (row: Row) => places.get(row.id) ?? 0
    const kept = all.filter(row => places.has(row.id)).sort((one, other) => placeOf(one) - placeOf(other))
    return [...kept, ...shown.filter(row => !places.has(row.id))]
  }, [shown, all, held, view])

  return { rows, watch: { onPointerDown: point, onPointerMove: point, onPointerLeave: releaseSoon, onTouchMove: hold } }
}

import { useEffect, useMemo, useRef, useState } from 'react'

const restsAfter = 3000

/**
 * Keeps rows in their places while somebody points at the list or scrolls it, so that a poll does not push another
 * request under their finger. What the rows say stays live; new ones wait at the end.
 */
export function useSteadyOrder<Row extends { id: string }>(rows: readonly Row[] | undefined) {
  const [places, setPlaces] = useState<ReadonlyMap<string, number> | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  function hold() {
    setPlaces(held => held ?? new Map(rows?.map((row, place) => [row.id, place])))
    clearTimeout(timer.current)
    timer.current = setTimeout(() => setPlaces(null), restsAfter)
  }

  const ordered = useMemo(() => {
    if (!rows || !places) return rows
    const placeOf = (row: Row) => places.get(row.id) ?? places.size
    return [...rows].sort((one, other) => placeOf(one) - placeOf(other))
  }, [rows, places])

  return { rows: ordered, watch: { onPointerDown: hold, onPointerMove: hold, onTouchMove: hold } }
}

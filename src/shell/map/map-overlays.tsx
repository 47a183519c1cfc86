import { type ReactNode, useEffect, useRef } from 'react'
import type { Coordinates } from '@/platform/position'
import { useOpenMap } from './tile-map'

/** Inside `TileMap`: its children stand on the point, with the middle of their foot, and move with the map. */
export function MapMarker({ at: { latitude, longitude }, children }: { at: Coordinates; children: ReactNode }) {
  const map = useOpenMap()
  const marker = useRef<HTMLDivElement>(null)
  useEffect(
    () => (marker.current ? map?.addMarker(marker.current, { latitude, longitude }) : undefined),
    [map, latitude, longitude],
  )
  // The map takes the inner element out of this hidden box; what is inside it is still drawn from here.
  return (
    <div hidden>
      <div ref={marker} className="absolute bottom-0 left-0 w-max -translate-x-1/2 font-sans">
        {children}
      </div>
    </div>
  )
}

interface MapLineProps {
  points: readonly Coordinates[]
  /** The pictures are light in the dark theme too, so this is a fixed colour and no token. */
  color: string
  faint?: boolean
}

/** Inside `TileMap`: a line through the points. */
export function MapLine({ points, color, faint }: MapLineProps) {
  const map = useOpenMap()
  useEffect(
    () => map?.addLine(points, { color, weight: faint ? 4 : 5, opacity: faint ? 0.35 : 1 }),
    [map, points, color, faint],
  )
  return null
}

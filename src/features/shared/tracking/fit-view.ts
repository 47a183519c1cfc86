import { type Coordinates, distanceBetween } from '@/platform/position'

const sanaa = { latitude: 15.3694, longitude: 44.191 }

/** The middle of the points, and a zoom at which all of them are inside a box of that many pixels. */
export function fitView(points: readonly Coordinates[], box: { width: number; height: number }) {
  if (!points.length) return { center: sanaa, zoom: 13 }
  const corner = (pick: (...values: number[]) => number) => ({
    latitude: pick(...points.map(point => point.latitude)),
    longitude: pick(...points.map(point => point.longitude)),
  })
  const [low, high] = [corner(Math.min), corner(Math.max)]
  const center = { latitude: (low.latitude + high.latitude) / 2, longitude: (low.longitude + high.longitude) / 2 }

  const diagonal = distanceBetween(low, high)
  const byDistance = 16 - [1200, 3500, 9000, 22_000].filter(limit => diagonal >= limit).length
  // The world is 256 pixels wide at zoom 0, and twice as wide at each next one.
  const holding = (pixels: number, degrees: number) => Math.floor(Math.log2((pixels * 360) / (256 * degrees)))
  const stretch = 1 / Math.cos((center.latitude * Math.PI) / 180)
  const zoom = Math.min(
    byDistance,
    holding(box.width, high.longitude - low.longitude),
    holding(box.height, (high.latitude - low.latitude) * stretch),
  )
  return { center, zoom: Math.max(5, zoom) }
}

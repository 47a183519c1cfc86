export interface ChartPoint {
  label: string
  value: number
}

/** Each value as a share of the largest, from 0 to 1. Values below 1 are not blown up, and a loss lies on the floor. */
export function heightsOf(points: readonly ChartPoint[]) {
  const largest = points.reduce((most, { value }) => Math.max(value, most), 1)
  return points.map(({ value }) => (value > 0 ? value / largest : 0))
}

/** In percent of the drawing, from its top left. A single point stands in the middle. */
export function linePositions(points: readonly ChartPoint[]) {
  return heightsOf(points).map((height, index) => ({
    x: points.length > 1 ? (100 * index) / (points.length - 1) : 50,
    y: 100 - 100 * height,
  }))
}

/** In percent of the ring, clockwise from the top. A negative value counts by its size. */
export function slicesOf(points: readonly ChartPoint[]) {
  const total = points.reduce((sum, { value }) => sum + Math.abs(value), 0)
  let next = 0
  return points.map(({ value }) => {
    const slice = { start: next, length: total ? (100 * Math.abs(value)) / total : 0 }
    next += slice.length
    return slice
  })
}

/** The bar under a pointer that stands at `share` of the chart's width. */
export const barAt = (share: number, count: number) => Math.max(0, Math.min(count - 1, Math.floor(share * count)))

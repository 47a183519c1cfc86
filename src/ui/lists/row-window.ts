export type RowKey = string | number

/** The rows of a long list that are drawn: from `from` up to, but without, `to`. */
export interface RowWindow {
  from: number
  to: number
}

/** How a list stands on the screen, in pixels from the screen's upper edge. */
export interface Standing {
  drawn: RowWindow
  /** Where the drawn rows begin and end. */
  top: number
  bottom: number
  /** What each row, drawn or not, adds to the list's length. Cards that stand side by side share their line's height. */
  heights: readonly number[]
  perLine: number
  screenHeight: number
}

/** Rows further from the screen than this are not kept. */
export const keptWithin = 1000

export const lengthOf = (heights: readonly number[], from: number, to: number) =>
  heights.slice(from, to).reduce((sum, height) => sum + height, 0)

/** The whole lines that come within `reach` of the screen; of a list that is further away, its nearest line. */
function within({ drawn, top, heights, perLine, screenHeight }: Standing, reach: number): RowWindow {
  let edge = top - lengthOf(heights, 0, drawn.from)
  let [first, last] = [0, 0]
  for (let row = 0; row < heights.length && edge < screenHeight + reach; row++) {
    if (edge <= -reach) first = row
    last = row
    edge += heights[row] ?? 0
  }
  return { from: first - (first % perLine), to: Math.min(heights.length, last - (last % perLine) + perLine) }
}

/** The window that fills the screen and has grown by `step` pixels at both ends, without what has moved far away. */
export function nextWindow(standing: Standing, step: number): RowWindow {
  const { drawn, top, bottom, perLine, screenHeight } = standing
  const seen = within(standing, 0)
  if (seen.from > drawn.to || seen.to < drawn.from) return seen

  // The drawn rows tell better than a guess how tall their neighbours will be.
  const rowHeight = (bottom - top) / (drawn.to - drawn.from)
  const rowsFor = (gap: number) => Math.ceil((Math.max(0, gap) + step) / rowHeight)
  const from = drawn.from - rowsFor(Math.min(top, screenHeight))
  const to = drawn.to + rowsFor(screenHeight - Math.max(bottom, 0))
  const near = within(standing, keptWithin)
  return {
    from: Math.max(near.from, Math.floor(from / perLine) * perLine),
    to: Math.min(near.to, Math.ceil(to / perLine) * perLine),
  }
}

/** Whether the person sees an empty place where rows belong. */
export const leavesGap = ({ drawn, top, bottom, heights, screenHeight }: Standing) =>
  (drawn.from > 0 && top > 0) || (drawn.to < heights.length && bottom < screenHeight)

/**
 * Where the rows that were drawn stand among the keys of a changed list, in whole lines. Nothing when they no longer
 * stand together and in their order, as after a sort.
 */
export function windowAround(drawn: readonly RowKey[], keys: readonly RowKey[], perLine: number) {
  const places = drawn.map(key => keys.indexOf(key)).filter(place => place >= 0)
  const [first, last] = [places[0], places.at(-1)]
  if (first === undefined || last === undefined || last < first || last - first > 2 * drawn.length) return
  return { from: first - (first % perLine), to: last - (last % perLine) + perLine }
}

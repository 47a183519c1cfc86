/** A press that comes during a slice waits for its end. */
const sliceLength = 12

/**
 * As `map`, for thousands of rows on a cheap phone: between slices of the work the page can answer the person. A short
 * list is done in one. Once `signal` is aborted the rest is left undone.
 */
export async function mapInSlices<Row, Result>(
  rows: readonly Row[],
  read: (row: Row, index: number) => Result,
  signal?: AbortSignal,
) {
  const results: Result[] = []
  let began = performance.now()
  for (const [index, row] of rows.entries()) {
    if (performance.now() - began > sliceLength) {
      await new Promise(resolve => setTimeout(resolve))
      if (signal?.aborted) break
      began = performance.now()
    }
    results.push(read(row, index))
  }
  return results
}

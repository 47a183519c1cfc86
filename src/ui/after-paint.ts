/** Runs `work` once what has been drawn so far is on the screen. What it gives back calls that off. */
export function afterPaint(work: () => void) {
  let timer: ReturnType<typeof setTimeout>
  const frame = requestAnimationFrame(() => {
    timer = setTimeout(work)
  })
  return () => {
    cancelAnimationFrame(frame)
    clearTimeout(timer)
  }
}

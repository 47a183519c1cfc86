/** What stays free above and below a dialog, in pixels. */
const margin = 24

/**
 * What a dialog learns after it has opened makes it taller: upwards, so that none of its buttons moves under the finger.
 * Only where there is no more room above do they move, and no further than they must.
 */
export function holdFoot(dialog: HTMLElement) {
  let screen = 0
  let below = 0
  const place = () => {
    const free = innerHeight - dialog.offsetHeight
    if (innerHeight !== screen) below = free / 2
    else if (free - below < margin) below = Math.max(free / 2, free - margin)
    screen = innerHeight
    dialog.style.marginBottom = `${below}px`
  }
  place()
  const watching = new ResizeObserver(place)
  watching.observe(dialog)
  addEventListener('resize', place)
  return () => {
    watching.disconnect()
    removeEventListener('resize', place)
  }
}

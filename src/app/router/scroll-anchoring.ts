// WebKit, and so every iPhone, lets a page jump when something above the screen grows: a new order pushes all others down,
// and a tap meant for one accepts another. Other browsers hold on to what is in sight by themselves; this does it here.

export {}

interface Held {
  element: HTMLElement
  top: number
  scrolled: number
}
/** By the box that scrolls: a dialog, or a row of tabs, must not cost the page its hold. */
const held = new Map<Element, Held>()

/** Within the document. Neither scrolling nor an animation changes it. */
function topOf(element: HTMLElement) {
  let top = 0
  for (let at: Element | null = element; at instanceof HTMLElement; at = at.offsetParent) top += at.offsetTop
  return top
}

/** The first thing in sight that moves with the page. An empty box may stand for rows that are not drawn yet. */
function firstInSight(inside: Element, edge: number): HTMLElement | undefined {
  for (const child of inside.children) {
    if (!(child instanceof HTMLElement) || !child.firstChild) continue
    const { top, bottom } = child.getBoundingClientRect()
    if (bottom <= edge || top === bottom || /fixed|sticky|absolute/.test(getComputedStyle(child).position)) continue
    const found = top >= edge ? child : firstInSight(child, edge)
    if (found) return found
  }
  return inside instanceof HTMLElement && !inside.firstElementChild ? inside : undefined
}

const topIn = (box: Element, element: HTMLElement) => topOf(element) - topOf(box as HTMLElement)

function hold(box: Element) {
  const edge = Math.max(0, box.getBoundingClientRect().top)
  const element = box.scrollTop > 0 ? firstInSight(box, edge) : undefined
  if (element) held.set(box, { element, top: topIn(box, element), scrolled: box.scrollTop })
  else held.delete(box)
}

function keep(changes: MutationRecord[] = []) {
  // What was put elsewhere, as by sorting, is not followed there.
  const isPutElsewhere = (element: Element) =>
    changes.some(({ removedNodes }) => Array.from(removedNodes).some(node => node.contains(element)))
  for (const [box, { element, top, scrolled }] of held) {
    if (!box.isConnected) held.delete(box)
    else if (!element.isConnected || isPutElsewhere(element)) hold(box)
    else {
      const moved = topIn(box, element) - top
      // Some lists see to it themselves.
      const isDone = Math.abs(box.scrollTop - scrolled - moved) <= 1
      if (moved && !isDone) box.scrollBy({ top: moved, behavior: 'instant' })
      held.set(box, { element, top: top + moved, scrolled: box.scrollTop })
    }
  }
}

const onScroll = ({ target }: { target: EventTarget | null }) => {
  const box = target instanceof Element ? target : document.scrollingElement
  if (box) hold(box)
}
onScroll({ target: document })
addEventListener('scroll', onScroll, { capture: true, passive: true })
// Both tell before the page is painted.
new MutationObserver(keep).observe(document.body, { childList: true, subtree: true })
new ResizeObserver(() => keep()).observe(document.body)

import { parsed } from '@/core/read/read'
import { currentEntry } from '@/core/routes/go'
import { tabStorage } from '@/platform/browser-storage'
import { appLifecycle } from '@/platform/lifecycle'

// Going back finds a page where it was left. The browser does this only for pages that are drawn at once; ours may
// need a moment for their data, so the position is put back as soon as the page is long enough for it.

const key = 'brintova.scroll'
const positions = new Map<string, number>()
let restoring: AbortController | undefined
/** Where the page stands on its way there. */
let placed = 0
let waiting = false
/** A weak line may need so long for what stands there. */
const patience = 60_000

/** While the next page loads, the history entry is already its own but the old page still scrolls: record nothing. */
export function pauseScrollMemory(pause: boolean) {
  waiting = pause
}

export function startScrollMemory() {
  history.scrollRestoration = 'manual'
  const stored = parsed(tabStorage.get(key))
  if (Array.isArray(stored)) for (const [entry, position] of stored) positions.set(entry, position)
  const note = () => {
    // A screen reader scrolls without a touch or a key.
    if (Math.abs(scrollY - placed) > 1) restoring?.abort()
    // Until the page is long enough, it stands higher than its place.
    const isOnItsWay = restoring && !restoring.signal.aborted
    if (!waiting && !isOnItsWay) positions.set(currentEntry().name, scrollY)
  }
  addEventListener('scroll', note, { passive: true })
  appLifecycle.onHidden(() => tabStorage.set(key, JSON.stringify([...positions].slice(-50))))
}

/** Called when another page has been drawn: to its old place, or to the top when it is new. */
export function restoreScroll() {
  restoring?.abort()
  const wanted = positions.get(currentEntry().name) ?? 0
  const stop = new AbortController()
  const reach = () => {
    scrollTo(0, wanted)
    placed = scrollY
    if (placed >= wanted - 1) stop.abort()
  }
  reach()
  if (stop.signal.aborted) return
  restoring = stop
  const growth = new ResizeObserver(reach)
  growth.observe(document.body)
  const timeLimit = setTimeout(() => stop.abort(), patience)
  stop.signal.addEventListener('abort', () => {
    growth.disconnect()
    clearTimeout(timeLimit)
  })
  // Scrolling by hand ends the restoring.
  for (const event of ['wheel', 'touchstart', 'pointerdown', 'click', 'keydown']) {
    addEventListener(event, () => stop.abort(), { signal: stop.signal, passive: true })
  }
}

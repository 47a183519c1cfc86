import { parsed } from '@/core/read/read'
import { currentEntry, nameFirstEntry } from '@/core/routes/go'
import { tabStorage } from '@/platform/browser-storage'

// Going back finds a page where it was left. The browser does this only for pages that are drawn at once; ours may
// need a moment for their data, so the position is put back as soon as the page is long enough for it.

const key = 'brintova.scroll'
const stored = parsed(tabStorage.get(key))
const positions = new Map<string, number>(Array.isArray(stored) ? stored : [])
let restoring: AbortController | undefined
let waiting = false

/** While the next page loads, the history entry is already its own but the old page still scrolls: record nothing. */
export function pauseScrollMemory(pause: boolean) {
  waiting = pause
}

export function startScrollMemory() {
  history.scrollRestoration = 'manual'
  nameFirstEntry()
  addEventListener('scroll', () => !waiting && positions.set(currentEntry().name, scrollY), { passive: true })
  addEventListener('pagehide', () => tabStorage.set(key, JSON.stringify([...positions].slice(-50))))
}

/** Called when another page has been drawn: to its old place, or to the top when it is new. */
export function restoreScroll() {
  restoring?.abort()
  const wanted = positions.get(currentEntry().name) ?? 0
  scrollTo(0, wanted)
  if (scrollY >= wanted - 1) return
  const stop = new AbortController()
  restoring = stop
  const reach = () => {
    scrollTo(0, wanted)
    if (scrollY >= wanted - 1) stop.abort()
  }
  const growth = new ResizeObserver(reach)
  growth.observe(document.body)
  const timeLimit = setTimeout(() => stop.abort(), 4000)
  stop.signal.addEventListener('abort', () => {
    growth.disconnect()
    clearTimeout(timeLimit)
  })
  // Scrolling by hand ends the restoring.
  for (const event of ['wheel', 'touchstart', 'keydown']) {
    addEventListener(event, () => stop.abort(), { signal: stop.signal, passive: true })
  }
}

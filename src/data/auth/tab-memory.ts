import { parsed, toMap, toMaps, toNumber, toText } from '@/core/read/read'
import { currentEntry, nameFirstEntry } from '@/core/routes/go'
import { onTabChange, startStorage, tabStorage } from '@/platform/browser-storage'
import { appLifecycle } from '@/platform/lifecycle'

const key = 'brintova.tabs'
/** Under which the tab holds the name of its copy. */
const nameKey = 'brintova.tab'
const mostCopies = 5
const day = 24 * 60 * 60 * 1000

interface Copy {
  name: string
  /** Where in the browser's history the tab stood. */
  entry: string
  isInstalled: boolean
  at: number
  stored: object
}

/** The newest first. A tab that was closed for good leaves one that nobody takes. */
const copies = () =>
  toMaps(parsed(startStorage.get(key))).filter(({ at }) => Math.abs(Date.now() - (toNumber(at) ?? 0)) < day)

const write = (kept: object[]) => startStorage.set(key, kept.length ? JSON.stringify(kept) : '')

let revived = ''
/** The visit in which the installed app was ended: it began anew since, at its first page. */
export const revivedVisit = () => revived

/**
 * Android empties a tab's session storage when it ends the browser, as it may while somebody takes a photo or pays in
 * their bank's app. So a copy lies beside it as long as the page is out of sight, and the tab that comes back takes it.
 */
export function startTabMemory() {
  // On a computer it may have several windows, of which a new one must not take what another holds.
  const isInstalled = matchMedia('(display-mode: standalone) and (pointer: coarse)').matches
  if (!tabStorage.all().length) {
    const here = currentEntry().name
    const copy =
      copies().find(({ entry }) => here && entry === here) ??
      // The installed app has one tab, which may come back at its first page.
      copies().find(one => isInstalled && one.isInstalled)
    for (const [name, text] of Object.entries(toMap(copy?.stored))) tabStorage.set(name, toText(text))
    revived = toText(copy?.entry)
  }
  nameFirstEntry()
  const name = tabStorage.get(nameKey) || currentEntry().name
  tabStorage.set(nameKey, name)

  const others = () => copies().filter(one => one.name !== name)
  const forget = () => void write(others())
  function copy() {
    const stored = { ...Object.fromEntries(tabStorage.all()), [nameKey]: name }
    const own: Copy = { name, entry: currentEntry().name, isInstalled, at: Date.now(), stored }
    // On a full phone this tab's is worth more than the others', and an older one of it would be wrong by now.
    if (!write([own, ...others()].slice(0, mostCopies)) && !write([own])) forget()
  }

  // What is sent from now on must not come back as unsent.
  forget()
  let isAway = false
  appLifecycle.onResume(() => {
    isAway = false
    forget()
  })
  appLifecycle.onHidden(() => {
    isAway = true
    copy()
  })
  // An answer may still come while nobody looks.
  onTabChange(() => isAway && copy())
}

/** Of all tabs, when their person has signed out. */
export const forgetTabs = () => void write([])

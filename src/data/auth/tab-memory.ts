import { parsed, toMap } from '@/core/read/read'
import { currentEntry } from '@/core/routes/go'
import { startStorage, tabStorage } from '@/platform/browser-storage'
import { appLifecycle } from '@/platform/lifecycle'

const key = 'brintova.tab'

/**
 * Android empties a tab's session storage when it ends the browser, as it may while somebody takes a photo or pays in
 * their bank's app. So a copy lies beside it as long as the page is out of sight, and the tab that comes back takes it.
 */
export function startTabMemory() {
  const { entry, stored } = toMap(parsed(startStorage.get(key)))
  // The installed app has one tab, which comes back at its first page.
  if (entry && (entry === currentEntry().name || matchMedia('(display-mode: standalone)').matches)) {
    if (!tabStorage.all().length)
      for (const [name, text] of Object.entries(toMap(stored))) tabStorage.set(name, `${text}`)
    forgetTab()
  }
  // What is sent from now on must not come back as unsent.
  appLifecycle.onResume(forgetTab)
  appLifecycle.onHidden(() => {
    const copy = { entry: currentEntry().name, stored: Object.fromEntries(tabStorage.all()) }
    if (!startStorage.set(key, JSON.stringify(copy))) forgetTab()
  })
}

/** Also when its person signs out. */
export const forgetTab = () => void startStorage.set(key, '')

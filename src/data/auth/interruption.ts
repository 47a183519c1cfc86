import { parsed } from '@/core/read/read'
import { currentEntry } from '@/core/routes/go'
import { tabStorage } from '@/platform/browser-storage'
import { authController } from './auth-controller'
import { sessionStore } from './session-store'
import { forgetTabs } from './tab-memory'

const key = 'brintova.interrupted'

interface Interruption {
  person: string
  address: string
  /** The page's entry in the browser's history, by whose name its drafts and its scroll position are found. */
  entry: string
}

// A tab's drafts and unanswered writes go with their person. Only when the server has ended the session do they wait for
// the same person; whoever else comes next finds nothing.
authController.onPersonChange((person, before) => {
  if (!person && sessionStore.mark.isExpired) {
    const here = location.pathname + location.search
    keep({ person: before, address: here, entry: currentEntry().name })
  } else if (!person || interruption()?.person !== person) {
    tabStorage.clear()
    forgetTabs()
  }
})

/** Where nothing is kept the person starts at home, as after any other sign-in. */
const keep = (work: Interruption) => tabStorage.set(key, JSON.stringify(work))

/** The work that waits for its person, or that they have come back to. */
export const interruption = () => parsed(tabStorage.get(key)) as Interruption | null

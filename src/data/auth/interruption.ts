import { parsed } from '@/core/read/read'
import { currentEntry } from '@/core/routes/go'
import { tabStorage } from '@/platform/browser-storage'
import { authController } from './auth-controller'
import { sessionStore } from './session-store'
import { forgetTab } from './tab-memory'

const key = 'brintova.interrupted'

interface Interruption {
  person: string
  address: string
  /** The page's entry in the browser's history, by whose name its drafts and its scroll position are found. */
  entry: string
  /** What was typed into open dialogs, by their names. */
  texts: Record<string, object>
}

const openDialogs = new Map<string, () => object>()

/** A dialog says what is typed in it. The function that it gets back tells that it has closed. */
export function watchDialog(name: string, changes: () => object) {
  openDialogs.set(name, changes)
  return () => void openDialogs.delete(name)
}

/** What the person had typed into this dialog when the server ended their session. It is given once. */
export function textOfDialog(name: string) {
  const visit = interruption()
  const text = visit?.person === authController.state.user?.id ? visit?.texts[name] : undefined
  if (visit && text) {
    delete visit.texts[name]
    keep(visit)
  }
  return text
}

// A tab's drafts and unanswered writes go with their person. Only when the server has ended the session do they wait for
// the same person; whoever else comes next finds nothing.
authController.onPersonChange((person, before) => {
  if (!person && sessionStore.mark.isExpired) {
    const here = location.pathname + location.search
    const texts = Object.fromEntries([...openDialogs].map(([name, changes]) => [name, changes()]))
    keep({ person: before, address: here, entry: currentEntry().name, texts })
  } else if (!person || interruption()?.person !== person) {
    tabStorage.clear()
    forgetTab()
  }
})

/** Where nothing is kept the person starts at home, as after any other sign-in. */
const keep = (work: Interruption) => tabStorage.set(key, JSON.stringify(work))

/** The work that waits for its person, or that they have come back to. */
export const interruption = () => parsed(tabStorage.get(key)) as Interruption | null

import { parsed } from '@/core/read/read'
import { currentEntry } from '@/core/routes/go'
import { tabStorage } from '@/platform/browser-storage'
import { appLifecycle } from '@/platform/lifecycle'
import { authController } from './auth-controller'
import { sessionStore } from './session-store'
import { forgetTabs } from './tab-memory'

const key = 'brintova.interrupted'
const hiddenKey = 'brintova.typed'

/** What was typed into open dialogs, by their names. */
interface Typed {
  person: string
  texts: Record<string, object>
}

interface Interruption extends Typed {
  address: string
  /** The page's entry in the browser's history, by whose name its drafts and its scroll position are found. */
  entry: string
}

interface OpenDialog {
  changes: () => object
  isSending: () => boolean
}

const openDialogs = new Map<string, OpenDialog>()

/** A dialog says what is typed in it. The function that it gets back tells that it has closed. */
export function watchDialog(name: string, dialog: OpenDialog) {
  openDialogs.set(name, dialog)
  return () => void openDialogs.delete(name)
}

const typedIn = (place: string) => parsed(tabStorage.get(place)) as Typed | null

/** What the person had typed into this dialog when the server ended their session, or the phone the app. It is given once. */
export function textOfDialog(name: string) {
  for (const place of [key, hiddenKey]) {
    const typed = typedIn(place)
    const text = typed?.person === authController.state.user?.id ? typed?.texts[name] : undefined
    if (!typed || !text) continue
    delete typed.texts[name]
    tabStorage.set(place, JSON.stringify(typed))
    return text
  }
}

const textsOf = (dialogs: Iterable<[string, OpenDialog]>) =>
  Object.fromEntries(Array.from(dialogs, ([name, { changes }]) => [name, changes()]))

appLifecycle.onHidden(() => {
  const person = authController.state.user?.id
  // What is on its way may arrive, and must not come back as unsent.
  const unsent = [...openDialogs].filter(([, { isSending }]) => !isSending())
  if (!person || !unsent.length) return
  const typed = typedIn(hiddenKey)
  const texts = { ...(typed?.person === person && typed.texts), ...textsOf(unsent) }
  tabStorage.set(hiddenKey, JSON.stringify({ person, texts } satisfies Typed))
})
appLifecycle.onResume(() => {
  const typed = typedIn(hiddenKey)
  if (!typed) return
  // These are still there, and go on by themselves. Others wait until they are opened again.
  for (const name of openDialogs.keys()) delete typed.texts[name]
  tabStorage.set(hiddenKey, JSON.stringify(typed))
})

// A tab's drafts and unanswered writes go with their person. Only when the server has ended the session do they wait for
// the same person; whoever else comes next finds nothing.
authController.onPersonChange((person, before) => {
  if (!person && sessionStore.mark.isExpired) {
    const here = location.pathname + location.search
    keep({ person: before, address: here, entry: currentEntry().name, texts: textsOf(openDialogs) })
  } else if (!person || interruption()?.person !== person) {
    tabStorage.clear()
    forgetTabs()
  }
})

/** Where nothing is kept the person starts at home, as after any other sign-in. */
const keep = (work: Interruption) => tabStorage.set(key, JSON.stringify(work))

/** The work that waits for its person, or that they have come back to. */
export const interruption = () => parsed(tabStorage.get(key)) as Interruption | null

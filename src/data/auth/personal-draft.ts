import { parsed, toMap } from '@/core/read/read'
import { currentEntry } from '@/core/routes/go'
import { tabStorage } from '@/platform/browser-storage'
import type { SentForm } from '@/ui/fields/use-fields'
import { authController } from './auth-controller'
import { sessionStore } from './session-store'
import { revivedVisit } from './tab-memory'

const person = () => authController.state.user?.id ?? ''

const openedHere = new Set<string>()
// The page broke, and again after a reload: without its drafts it may open.
globalThis.addEventListener?.('drop-drafts', () => {
  for (const key of openedHere) tabStorage.set(key, '')
})

/**
 * What one person has begun and not finished, kept in this tab. It outlives the phone's habit of closing the app while
 * its owner takes a photo, but not the sign-out. Another release may have written it, so it is read through `fitting`.
 */
export function personalDraft<Draft extends object>(key: string) {
  function stored() {
    const kept = toMap(parsed(tabStorage.get(key)))
    openedHere.add(key)
    return kept.person === person() ? kept : {}
  }
  function store(changes: { draft?: object; sent?: SentForm }) {
    // When the server ends a session, its page draws once more, and would put a blank form in the place of the draft.
    if (!person() && sessionStore.mark.isExpired) return
    tabStorage.set(key, JSON.stringify({ ...stored(), person: person(), ...changes }))
  }
  return {
    read: (): Partial<Draft> => toMap(stored().draft) as Partial<Draft>,
    keep: (draft: Partial<Draft>) => store({ draft }),
    sent: () => stored().sent as SentForm | undefined,
    noteSent: (sent?: SentForm) => store({ sent }),
  }
}

/**
 * A draft for one visit of a page: it is there after a reload or on the way back from a link, and a new visit starts
 * clean. For forms over stored values, where an old unsaved change would pass for what the server holds.
 */
export function visitDraft<Draft extends object>(key: string) {
  const kept = personalDraft<{ visit?: string; changes?: Partial<Draft> }>(key)
  const isThisVisit = () => {
    const { visit } = kept.read()
    return visit !== undefined && [currentEntry().name, revivedVisit()].includes(visit)
  }
  return {
    read: (): Partial<Draft> => (isThisVisit() && kept.read().changes) || {},
    keep: (changes: Partial<Draft>) =>
      kept.keep(Object.keys(changes).length ? { visit: currentEntry().name, changes } : {}),
  }
}

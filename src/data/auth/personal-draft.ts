import { isMap, toMap } from '@/core/read/read'
import { currentEntry } from '@/core/routes/go'
import { authController } from './auth-controller'

const person = () => authController.state.user?.id ?? ''

/**
 * What one person has begun and not finished, kept in this tab. It outlives the phone's habit of closing the app while
 * its owner takes a photo, but not the sign-out.
 */
export function personalDraft<Draft extends object>(key: string) {
  return {
    read(): Partial<Draft> {
      try {
        const kept = toMap(JSON.parse(sessionStorage.getItem(key) ?? ''))
        return kept.person === person() && isMap(kept.draft) ? (kept.draft as Partial<Draft>) : {}
      } catch {
        return {}
      }
    },
    keep(draft: Draft) {
      try {
        sessionStorage.setItem(key, JSON.stringify({ person: person(), draft }))
      } catch {
        // A browser that keeps nothing still has it in memory.
      }
    },
  }
}

/**
 * A draft for one visit of a page: it is there after a reload or on the way back from a link, and a new visit starts
 * clean. For forms over stored values, where an old unsaved change would pass for what the server holds.
 */
export function visitDraft<Draft extends object>(key: string) {
  const kept = personalDraft<{ visit: string; changes: Partial<Draft> }>(key)
  return {
    read(): Partial<Draft> {
      const { visit, changes = {} } = kept.read()
      return visit === currentEntry().name ? changes : {}
    },
    keep: (changes: Partial<Draft>) => kept.keep({ visit: currentEntry().name, changes }),
  }
}

import { isMap, toMap } from '@/core/read/read'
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

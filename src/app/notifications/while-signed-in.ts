import { authController } from '@/data/auth/auth-controller'
import type { AuthState } from '@/data/auth/auth-state'
import { whileLineIsLost } from '@/platform/line'

interface Running {
  userId: string
  stop?: () => void
}

/**
 * Runs something for as long as a person of this kind is signed in. Its code is fetched with the first of them, and asked
 * for until the line has brought it. Returns the way to end it.
 */
export function whileSignedIn(
  isMeant: (auth: AuthState) => boolean,
  load: () => Promise<(userId: string) => () => void>,
) {
  let current: Running | undefined
  let stopRetrying: (() => void) | undefined

  async function follow() {
    const auth = authController.state
    const userId = (isMeant(auth) && auth.user?.id) || ''
    if (auth.status === 'loading' || userId === (current?.userId ?? '')) return
    end()
    if (!userId) return endRetrying()

    const running: Running = { userId }
    current = running
    const start = await load().catch(() => null)
    if (current !== running) return
    if (!start) {
      current = undefined
      stopRetrying ??= whileLineIsLost(follow)
      return
    }
    endRetrying()
    running.stop = start(userId)
  }
  function end() {
    current?.stop?.()
    current = undefined
  }
  function endRetrying() {
    stopRetrying?.()
    stopRetrying = undefined
  }

  void follow()
  const stopFollowing = authController.store.subscribe(follow)
  return () => {
    stopFollowing()
    endRetrying()
    end()
  }
}

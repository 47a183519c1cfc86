import { authController } from '@/data/auth/auth-controller'
import type { AuthState } from '@/data/auth/auth-state'

const retryAfter = 10_000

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
  let retry: ReturnType<typeof setTimeout> | undefined

  async function follow() {
    const auth = authController.state
    const userId = (isMeant(auth) && auth.user?.id) || ''
    if (auth.status === 'loading' || userId === (current?.userId ?? '')) return
    end()
    if (!userId) return

    const running: Running = { userId }
    current = running
    const start = await load().catch(() => null)
    if (current !== running) return
    if (start) running.stop = start(userId)
    else {
      current = undefined
      retry = setTimeout(follow, retryAfter)
    }
  }
  function end() {
    clearTimeout(retry)
    current?.stop?.()
    current = undefined
  }

  void follow()
  const stopFollowing = authController.store.subscribe(follow)
  addEventListener('online', follow)
  return () => {
    stopFollowing()
    removeEventListener('online', follow)
    end()
  }
}

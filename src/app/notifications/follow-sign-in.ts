import { authController } from '@/data/auth/auth-controller'

interface Session {
  userId: string
  stop?: () => void
}

/** Keeps one live session for whoever is signed in. Its code is fetched with the first such person: a guest gets none. */
export function followSignIn() {
  let current: Session | undefined

  async function follow() {
    const { status, user } = authController.state
    const userId = user?.id ?? ''
    if (status === 'loading' || userId === (current?.userId ?? '')) return
    current?.stop?.()
    current = undefined
    if (!userId) return

    const session: Session = { userId }
    current = session
    const file = await import('./live-session').catch(() => null)
    if (current !== session) return
    if (file) session.stop = file.startLiveSession(userId)
    else current = undefined
  }

  void follow()
  authController.store.subscribe(follow)
  addEventListener('online', follow)
}

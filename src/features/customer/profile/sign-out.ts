import { go } from '@/core/routes/go'
import { authController } from '@/data/auth/auth-controller'
import { showSnack } from '@/ui/feedback/snack'

/** The session ends on this device at once; nobody waits for the server to hear of it. */
export function signOut(reason?: string) {
  void authController.logout()
  go('/login', { replace: true })
  if (reason) showSnack(reason, { tone: 'success' })
}

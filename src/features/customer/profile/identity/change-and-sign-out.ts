import { ApiException } from '@/core/http/api-exception'
import { authController } from '@/data/auth/auth-controller'
import { signInHint } from '@/data/auth/sign-in-hint'
import { profileRepository } from '@/data/profile/profile-repository'
import { signOut } from '../sign-out'

export const endsAllSessions = 'يخرج حسابك بعد ذلك من كل أجهزته، ثم تدخل من جديد.'

/**
 * For changes with which the server ends every session. When the answer is lost, the person soon stands at the sign-in
 * and must learn there what has probably happened.
 */
export async function changeAndSignOut(change: () => Promise<unknown>, done: string, hint: string) {
  signInHint.set(hint)
  try {
    await change()
  } catch (error) {
    const status = (error instanceof ApiException && error.statusCode) || 0
    const isRefused = status >= 400 && status < 500 && status !== 401
    // A change would have ended the session, so a session that still works means that nothing was changed.
    const isSignedIn = isRefused || (await profileRepository.getIdentity().catch(() => null))
    if (isSignedIn) signInHint.set('')
    // Already at the sign-in, where the hint says it all.
    else if (!authController.state.user) return
    throw error
  }
  signInHint.set('')
  signOut(done)
}

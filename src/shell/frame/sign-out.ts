import { go } from '@/core/routes/go'
import { within } from '@/core/time/within'
import { authController } from '@/data/auth/auth-controller'
import { confirmLogout } from '@/ui/dialogs/confirm'

/** Asks, and signs out with the press itself: whoever closes the app in that instant is signed out too. */
export async function askSignOut(closeMenu?: () => Promise<void> | void) {
  let leaving: Promise<void> | undefined
  const asked = confirmLogout(() => {
    leaving ??= authController.logout(pageIsFree)
  })
  const pageIsFree = asked.then(async isSure => {
    // A menu that the phone's back has closed meanwhile never answers.
    if (isSure) await within(1000, Promise.resolve(closeMenu?.())).catch(() => {})
  })
  await pageIsFree
  if (!leaving) return
  await leaving
  go('/login', { replace: true })
}

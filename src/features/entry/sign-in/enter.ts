import { go } from '@/core/routes/go'
import { authController } from '@/data/auth/auth-controller'
import { interruption } from '@/data/auth/interruption'
import { signInHint } from '@/data/auth/sign-in-hint'
import { AppRouteResolver } from '@/shell/navigation/route-resolver'

/** Leads on after a sign-in: to the page that was wanted, else back to where the server ended this person's session. */
export function enter(next: string | null) {
  signInHint.set('')
  const visit = interruption()
  const page = AppRouteResolver.resolvePostAuthRoute(authController.state, { nextRoute: next ?? visit?.address })
  go(page, { replace: true })
  // It is the same visit of that page: its form goes on, where a new visit would begin one.
  if (visit?.address === page) history.replaceState({ ...history.state, name: visit.entry }, '')
}

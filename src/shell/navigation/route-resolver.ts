import { type Address, isInAppPath } from '@/core/routes/address'
import type { AuthState } from '@/data/auth/auth-state'
import { landingRouteFor } from './landing-route'
import { isAuthEntryPath, isCustomerProtectedPath, isPublicPath, loginRouteForNext, pathOf } from './paths'
import { isOpenTo } from './redirect'
import { matchRoute } from './routes'

/** Dashboards that servers name and that go by another address here. */
const dashboards = new Map([
  ['/customer/dashboard', '/marketplace'],
  ['/merchant/dashboard', '/merchant/hub'],
])

/** Answers about addresses: who may open them, and where a person belongs. */
export const AppRouteResolver = {
  isAuthEntryPath,
  isPublicPath,
  isCustomerProtectedPath,
  landingRouteFor,
  loginRouteForNext,

  isGuestAccessiblePath(location: string) {
    const path = pathOf(location)
    return path === '/' || isAuthEntryPath(path) || isPublicPath(path)
  },

  /** Whether this person may see the page of an address. Other hosts and unknown addresses have none. */
  isRouteAllowedForAuth(state: AuthState, location: string) {
    if (state.status !== 'authenticated') return AppRouteResolver.isGuestAccessiblePath(location)
    const path = pathOf(location)
    return matchRoute(path) !== null && isOpenTo(state, path)
  },

  /** Where a sign-in leads: on to what the person wanted, else to the server's choice, else home. */
  resolvePostAuthRoute(state: AuthState, { nextRoute }: { nextRoute?: string | null } = {}): Address {
    if (state.status !== 'authenticated') return '/login'
    const next = nextRoute?.trim() ?? ''
    const isStop = isAuthEntryPath(pathOf(next)) || ['/splash', '/unauthorized'].includes(pathOf(next))
    if (!isStop && isInAppPath(next) && AppRouteResolver.isRouteAllowedForAuth(state, next)) return next

    const told = state.user?.dashboardRoute.trim() ?? ''
    const home = dashboards.get(told) ?? told
    // A public page is the home of customers alone; everybody else has a console.
    const isHome = state.canAccessCustomerArea || !isPublicPath(pathOf(home))
    return isHome && isInAppPath(home) && AppRouteResolver.isRouteAllowedForAuth(state, home)
      ? home
      : landingRouteFor(state)
  },
}

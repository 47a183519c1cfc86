import type { AuthState } from '@/data/auth/auth-state'
import { AccessPolicy } from '@/data/auth/rights/access-policy'
import { landingRouteFor } from './landing-route'
import { areaOf, isAuthEntryPath, isCustomerProtectedPath, isPublicPath, loginRouteForNext, pathOf } from './paths'
import { guardOf, matchRoute } from './routes'

/** Each area has one door in front of the guards of its pages. Administrators have consoles of their own. */
const doors = new Map<string, (state: AuthState) => boolean>([
  ['admin', state => state.canAccessAdminConsole],
  ['finance', state => state.canAccessAdminConsole],
  ['support', state => state.isSupport],
  ['driver', state => state.canOpenDriverConsole],
  ['merchant', state => state.canOpenMerchantConsole && !state.canAccessAdminConsole],
  ['workshop', state => state.canOpenWorkshopConsole && !state.canAccessAdminConsole],
  ['warehouse', state => state.canOpenWarehouseConsole && !state.canAccessAdminConsole],
  [
    'product-imports',
    state => state.canOpenMerchantConsole || state.canOpenWorkshopConsole || state.canOpenWarehouseConsole,
  ],
  ['provider-onboarding', state => state.canOpenProviderOnboarding],
])

/** Where the owner of a store that is not approved yet follows its review and sends documents. */
const waitingRoom = ['/merchant/status', '/merchant/verification']

/** Whether the person may enter the area that a path lies in. */
export function isDoorOpen(state: AuthState, path: string) {
  if (isCustomerProtectedPath(path)) return state.canAccessCustomerArea
  if (waitingRoom.includes(path) && state.isMerchantOwner && !state.canAccessAdminConsole) return true
  return doors.get(areaOf(path))?.(state) ?? true
}

/** The answer of the page's own guard. */
export function mayOpen(state: AuthState, path: string) {
  const guard = guardOf(path)
  return typeof guard !== 'object' || AccessPolicy.hasAccess(state, guard)
}

/** Whether a signed-in person who goes there arrives there. */
export const isOpenTo = (state: AuthState, path: string) => isDoorOpen(state, path) && mayOpen(state, path)

/** Where an address leads instead of showing its page, for this person; nothing when the page is shown. */
export function redirectFor(state: AuthState, location: string): string | null {
  const path = pathOf(location)
  if (path === '/') return '/splash'
  const match = matchRoute(path)
  if (match && 'target' in match.route) {
    return match.route.target.replace(/:(\w+)/, (_, name) => encodeURIComponent(match.params[name] ?? ''))
  }
  if (state.status === 'loading') return null
  if (state.status !== 'authenticated') return visitorRedirect(state, path, location)

  // The last step of a registration signs the person in and still has something to say.
  if (location.startsWith('/register?submitted')) return null
  if (path === '/splash' || isAuthEntryPath(path)) return landingRouteFor(state)
  if (path === '/unauthorized') {
    if (state.endedWorkplace) return null
    const landing = landingRouteFor(state)
    return landing !== path && isOpenTo(state, landing) ? landing : null
  }
  return isOpenTo(state, path) ? null : refusal(state, path)
}

function visitorRedirect({ status }: AuthState, path: string, location: string) {
  if (path === '/splash' || isAuthEntryPath(path)) return null
  if (status === 'initial') return '/login'
  if (isPublicPath(path)) return null
  if (status === 'guest') return `/login?accountType=login&next=${encodeURIComponent(location)}`
  const needsPerson = doors.has(areaOf(path)) || typeof guardOf(path) === 'object'
  return needsPerson ? loginRouteForNext(location) : null
}

function refusal(state: AuthState, path: string) {
  const area = areaOf(path)
  const lacksConsole = ['merchant', 'workshop', 'warehouse'].includes(area) && !isDoorOpen(state, path)
  const isDecided = state.hasApprovedOrganization(area) && !state.hasPendingProviderOrganization
  return lacksConsole && !isDecided && !state.endedWorkplace ? '/provider-onboarding/status' : '/unauthorized'
}

/** The address that the person ends at; nothing when the way has no end. */
export function followRedirects(state: AuthState, location: string): string | null {
  let place = location
  for (let step = 0; step <= 5; step += 1) {
    const next = redirectFor(state, place)
    if (next === null) return place
    place = next
  }
  return null
}

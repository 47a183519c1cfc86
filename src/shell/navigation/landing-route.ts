import type { AuthState } from '@/data/auth/auth-state'
import { guardOf, type PlainPagePath } from './routes'

/** Where employees start: on the first of these pages that their permissions open. */
const workshopPages: PlainPagePath[] = [
  '/workshop/bookings',
  '/workshop/maintenance-orders',
  '/workshop/services',
  '/workshop/technicians',
  '/workshop/inventory',
  '/workshop/finance',
  '/workshop/reports',
  '/workshop/chats',
  '/workshop/notifications',
  '/workshop/reviews',
  '/workshop/warranties',
  '/workshop/branches',
  '/workshop/team-permissions',
  '/workshop/profile',
]
const merchantPages: PlainPagePath[] = [
  '/merchant/listings',
  '/merchant/orders',
  '/merchant/inventory',
  '/merchant/branches',
  '/merchant/reports',
  '/merchant/employees',
]

function firstPermitted(state: AuthState, pages: PlainPagePath[]) {
  return pages.find(page => {
    const guard = guardOf(page)
    return typeof guard === 'object' && state.canAny(guard.anyPermissions ?? [])
  })
}

/** The home of a signed-in person. */
export function landingRouteFor(state: AuthState): PlainPagePath {
  if (state.hasBusinessTypeConflict) return '/unauthorized'
  if (state.canAccessAdminConsole) return '/admin/control-center'
  if (state.isSupport) return '/support/operations'
  if (state.canOpenDriverConsole) return '/driver/deliveries'
  if (state.hasPendingProviderOrganization) return '/provider-onboarding/status'
  if (state.isWorkshopOwner) return '/workshop/dashboard'
  if (state.isWorkshop) return firstPermitted(state, workshopPages) ?? '/unauthorized'
  if (state.isMerchantOwner) return '/merchant/hub'
  if (state.isMerchant) {
    if (state.can('merchant.inventory.manage')) return '/merchant/inventory'
    return firstPermitted(state, merchantPages) ?? '/merchant/hub'
  }
  if (state.canOpenWarehouseConsole) return '/warehouse/hub'
  // The people of a refused or suspended warehouse are told so, as those of a store or workshop are.
  return state.organizationStatus('WAREHOUSE') === 'NOT_REGISTERED' ? '/marketplace' : '/provider-onboarding/status'
}

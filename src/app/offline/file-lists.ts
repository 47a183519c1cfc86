import type { AuthState } from '@/data/auth/auth-state'
import type { ListName } from './release'

/** The lists of files that a person keeps for use without a network. Whoever has two roles keeps both. */
export function fileListsOf(state: AuthState): ListName[] {
  if (state.status !== 'authenticated') return ['base']
  // Administrators hold every right, but the doors of the providers' consoles are closed to them.
  const isOffice = state.canAccessAdminConsole
  const roles: [ListName, boolean][] = [
    ['customer', state.canAccessCustomerArea],
    ['merchant', state.canOpenMerchantConsole && !isOffice],
    ['workshop', state.canOpenWorkshopConsole && !isOffice],
    ['provider', (state.isProvider || state.hasPendingProviderOrganization) && !isOffice],
    ['driver', state.canOpenDriverConsole],
    ['office', state.hasAdministrativeAccess],
  ]
  return ['base', 'shared', ...roles.filter(([, has]) => has).map(([name]) => name)]
}

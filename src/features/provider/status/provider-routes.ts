import { addressOf } from '@/core/routes/address'
import type { AuthState } from '@/data/auth/auth-state'
import { isStoreOrWorkshop } from '@/data/onboarding/provider-onboarding-controller'
import { landingRouteFor } from '@/shell/navigation/landing-route'
import { isDoorOpen, isOpenTo } from '@/shell/navigation/redirect'

interface Organization {
  id: string
  type: string
}

const queryOf = ({ id, type }: Organization) => ({
  organizationId: id.trim(),
  targetType: isStoreOrWorkshop(type) ? type : '',
})

export const statusRoute = (organization: Organization) =>
  addressOf('/provider-onboarding/status', queryOf(organization))

export const subscriptionRoute = (organization: Organization) =>
  addressOf('/provider-onboarding/subscription', queryOf(organization))

/** Where this person works in an organisation of that kind. Nothing while its door would only send them back here. */
export function workspaceFor(auth: AuthState, type: string) {
  const home = type === 'WORKSHOP' ? '/workshop/dashboard' : type === 'WAREHOUSE' ? '/warehouse/hub' : '/merchant/hub'
  if (!isDoorOpen(auth, home)) return null
  const page = isOpenTo(auth, home) ? home : landingRouteFor(auth)
  return page === '/provider-onboarding/status' ? null : page
}

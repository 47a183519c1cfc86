import { useQuery } from '@tanstack/react-query'
import { useAuth } from '@/data/auth/auth-controller'
import type { AuthState } from '@/data/auth/auth-state'
import { merchantSubscriptionStatusQuery } from '@/data/subscriptions/subscription-status-query'
import type { AppNavigationArea } from '@/shell/navigation/navigation-config'
import { isDoorOpen } from '@/shell/navigation/redirect'

/**
 * What the subscription of the person's store or workshop holds, in that area; asked for by nobody else. A page that
 * needs more of it uses `merchantSubscriptionStatusQuery` with the same organisation, and shares the answer.
 */
export function usePlan(area: AppNavigationArea) {
  const auth = useAuth(state => state)
  const asks = (area === 'merchant' || area === 'workshop') && isDoorOpen(auth, `/${area}`)
  return useQuery(
    merchantSubscriptionStatusQuery(asks ? (auth.user?.id ?? '') : '', asks ? organizationOf(auth, area) : ''),
  )
}

/** The store or workshop that the area is about. */
export const organizationOf = ({ user }: AuthState, area: AppNavigationArea) =>
  user?.organizations.find(one => one.organizationType === area.toUpperCase() && one.id.trim())?.id.trim() ?? ''

import { apiClient } from '@/core/http/api-client'
import { authController } from '@/data/auth/auth-controller'
import { queryClient } from '@/data/query/query-client'
import { merchantSubscriptionStatusQuery } from '@/data/subscriptions/subscription-status-query'
import { organizationOf } from '@/shell/frame/use-plan'
import { consoleOf } from '../router/consoles'

/** A path as the page's repository reads it, with its query; or one that needs the person's store or workshop. */
type Read = string | ((organizationId: string) => string)

/**
 * For the row of a list page: what its list waits for is asked for while the page's file is on the way, not after it, and
 * in a store or workshop the plan too. The page's own reads then find these replies, and ask again if one failed.
 */
export const asks =
  (...reads: Read[]) =>
  () => {
    const { state } = authController
    const console = consoleOf(location.pathname)
    const hasPlan = console === 'merchant' || console === 'workshop'
    const organization = hasPlan ? organizationOf(state, console) : ''
    const paths = reads.flatMap(read => (typeof read === 'string' ? read : organization ? read(organization) : []))
    for (const path of paths) apiClient.get(path).catch(() => {})
    if (state.user && organization) {
      void queryClient.prefetchQuery(merchantSubscriptionStatusQuery(state.user.id, organization))
    }
  }

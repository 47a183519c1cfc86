import { apiClient } from '@/core/http/api-client'
import { ApiException } from '@/core/http/api-exception'
import { haveRightsChanged, refusals, rightsHaveChanged } from '@/core/http/transport'
import { authController } from '@/data/auth/auth-controller'
import type { AuthState } from '@/data/auth/auth-state'
import { queryClient } from '@/data/query/query-client'

// A page stays open while somebody takes the right to it away. At the start of the app they are read anew anyway, so this
// comes with the live session, and a guest fetches none of it.

/** What the server refuses from then on is not shown any longer. */
queryClient.getQueryCache().subscribe(({ type, query }) => {
  const { data, error } = query.state
  const isRefused = error instanceof ApiException && error.statusCode === 403
  if (type === 'updated' && isRefused && data !== undefined) query.setState({ ...query.state, data: undefined })
})

const rightsIn = ({ user }: AuthState) => JSON.stringify([user?.roles, user?.permissions, user?.organizations])

authController.store.subscribe((now, before) => {
  if (now.user !== before.user && rightsIn(now) !== rightsIn(before)) rightsHaveChanged()
})

const betweenQuestions = 10_000
let lastAsked = Number.NEGATIVE_INFINITY

/** The person's rights are read anew, and pages, menus and buttons go that they do not open any longer. */
function readRights() {
  if (performance.now() - lastAsked < betweenQuestions) return
  lastAsked = performance.now()
  apiClient.forgetReads()
  void authController.refreshCurrentUser()
}
refusals.addEventListener('forbidden', readRights)
// Refused while this file was still on its way.
if (haveRightsChanged()) readRights()

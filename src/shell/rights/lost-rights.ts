import { apiClient } from '@/core/http/api-client'
import { ApiException } from '@/core/http/api-exception'
import { refusals } from '@/core/http/transport'
import { authController } from '@/data/auth/auth-controller'
import { queryClient } from '@/data/query/query-client'

// A page stays open while somebody takes the right to it away.

/** What the server refuses from then on is not shown any longer. */
queryClient.getQueryCache().subscribe(({ type, query }) => {
  const { data, error } = query.state
  const isRefused = error instanceof ApiException && error.statusCode === 403
  if (type === 'updated' && isRefused && data !== undefined) query.setState({ ...query.state, data: undefined })
})

const betweenQuestions = 10_000
let lastAsked = Number.NEGATIVE_INFINITY

/** The person's rights are read anew, and pages, menus and buttons go that they do not open any longer. */
refusals.addEventListener('forbidden', () => {
  if (performance.now() - lastAsked < betweenQuestions) return
  lastAsked = performance.now()
  apiClient.forgetReads()
  void authController.refreshCurrentUser()
})

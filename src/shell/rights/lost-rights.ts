import { ApiException } from '@/core/http/api-exception'
import { authController } from '@/data/auth/auth-controller'
import { queryClient } from '@/data/query/query-client'

const betweenQuestions = 30_000
let lastAsked = Number.NEGATIVE_INFINITY

/**
 * A page stays open while somebody takes the right to it away. What the server refuses from then on is not shown any
 * longer, and the person's rights are read anew, which closes the page and its entry in the menu.
 */
queryClient.getQueryCache().subscribe(({ type, query }) => {
  const { data, error } = query.state
  const isRefused = error instanceof ApiException && error.statusCode === 403
  if (type !== 'updated' || !isRefused || data === undefined) return
  query.setState({ ...query.state, data: undefined })
  if (performance.now() - lastAsked < betweenQuestions) return
  lastAsked = performance.now()
  void authController.refreshCurrentUser()
})

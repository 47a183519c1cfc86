import type { Query, QueryClient } from '@tanstack/react-query'

/**
 * A load that never answered forgets why it failed as soon as it is tried again. Here the reason stays until the next
 * answer, so that the page stands still meanwhile.
 */
export function holdErrors(client: QueryClient) {
  const reasons = new WeakMap<Query, Error>()
  // This begins after the first page, some of which may have failed by then.
  for (const query of client.getQueryCache().getAll()) if (query.state.error) reasons.set(query, query.state.error)
  client.getQueryCache().subscribe(event => {
    if (event.type !== 'updated') return
    const { query, action } = event
    const { error } = query.state
    const reason = reasons.get(query)
    if (error) reasons.set(query, error)
    else if (reason && action.type === 'fetch') query.setState({ ...query.state, error: reason, status: 'error' })
    else reasons.delete(query)
  })
}

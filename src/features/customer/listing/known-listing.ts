import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useRef } from 'react'
import type { ListingSummary } from '@/data/marketplace/listing-summary'

/** The offer as the newest of the lists that were loaded shows it. */
export function findKnownListing(client: QueryClient, id: string) {
  const queries = client.getQueryCache().findAll({ queryKey: ['market'] })
  const newestFirst = queries.sort((one, other) => other.state.dataUpdatedAt - one.state.dataUpdatedAt)
  for (const { state } of newestFirst) {
    const known = findIn(state.data, id)
    if (known) return known
  }
}

function findIn(data: unknown, id: string): ListingSummary | undefined {
  if (typeof data !== 'object' || data === null) return
  if ('minOrderQuantity' in data) {
    const listing = data as ListingSummary
    return listing.id === id ? listing : undefined
  }
  for (const part of Object.values(data)) {
    const known = findIn(part, id)
    if (known) return known
  }
}

/**
 * What can stand while the offer itself is on its way: what the page before this one knew of it, or what stood here
 * until another car was chosen.
 */
export function useKnownListing(id: string, loaded: ListingSummary | undefined) {
  const client = useQueryClient()
  const known = useRef<ListingSummary | null>(undefined)
  if (loaded) known.current = loaded
  else if (known.current === undefined) known.current = findKnownListing(client, id) ?? null
  return known.current ?? undefined
}

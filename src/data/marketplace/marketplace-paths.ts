import { type Id, path } from '@/core/routes/path'
import type { CatalogCategory } from './catalog-category'
import { providerTypeLabel, serviceLabel } from './listing-labels'
import type { ListingSummary } from './listing-summary'

// Where the market's pages lead to one another, with what the next page can show before the server has answered.

const withQuery = (address: string, query: Record<string, string>) => {
  const given = Object.entries(query).filter(([, value]) => value.trim())
  return `${address}?${new URLSearchParams(given)}`
}

export const listingPath = (id: Id) => path`/marketplace/listing/${id}`

export const categoryPath = ({ id, name }: CatalogCategory) =>
  withQuery('/marketplace/search', { categoryId: id, categoryName: name })

/** `q` finds the other offers where the listing's number does not. */
export const comparePath = ({ id }: ListingSummary, q: string) =>
  withQuery('/marketplace/compare', { q, listingId: id })

export const providerPath = (listing: ListingSummary) =>
  withQuery(path`/marketplace/provider/${listing.providerId || listing.providerName}`, {
    providerName: listing.providerName,
    providerTypeLabel: providerTypeLabel(listing),
    serviceLabel: serviceLabel(listing),
    cityName: listing.cityName,
    listingTitle: listing.title,
    listingId: listing.id,
  })

/** `id` is the organisation's own number; `providerType` a code such as "WORKSHOP". */
export const providerReviewsPath = (provider: { id: string; providerName: string; providerType: string }) =>
  withQuery(path`/marketplace/provider/reviews/${provider.id}`, {
    providerName: provider.providerName,
    providerType: provider.providerType,
  })

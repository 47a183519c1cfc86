import { addressOf } from '@/core/routes/address'
import type { Id } from '@/core/routes/path'
import type { CatalogCategory } from './catalog-category'
import { providerTypeLabel, serviceLabel } from './listing-labels'
import type { ListingSummary } from './listing-summary'

// Where the market's pages lead to one another, with what the next page can show before the server has answered.

export const listingPath = (id: Id) => addressOf('/marketplace/listing/:id', { id })

export const categoryPath = ({ id, name }: CatalogCategory) =>
  addressOf('/marketplace/search', { categoryId: id, categoryName: name })

/** `q` finds the other offers where the listing's number does not. */
export const comparePath = ({ id }: ListingSummary, q: string) =>
  addressOf('/marketplace/compare', { q, listingId: id })

export const providerPath = (listing: ListingSummary) =>
  addressOf('/marketplace/provider/:id', {
    id: listing.providerId || listing.providerName,
    providerName: listing.providerName,
    providerTypeLabel: providerTypeLabel(listing),
    serviceLabel: serviceLabel(listing),
    cityName: listing.cityName,
    listingTitle: listing.title,
    listingId: listing.id,
  })

/** `id` is the organisation's own number; `providerType` a code such as "WORKSHOP". */
export const providerReviewsPath = (provider: { id: string; providerName: string; providerType: string }) =>
  addressOf('/marketplace/provider/reviews/:id', {
    id: provider.id,
    providerName: provider.providerName,
    providerType: provider.providerType,
  })

import { memo } from 'react'
import { lookUp } from '@/core/texts/labels'
import {
  conditionLabel,
  customerAvailabilityLabel,
  customerLocationLabel,
  distanceLabel,
  priceLabels,
  ratingLabel,
  serviceLabel,
} from '@/data/marketplace/listing-labels'
import type { ListingSummary } from '@/data/marketplace/listing-summary'
import { comparePath, listingPath, providerPath } from '@/data/marketplace/marketplace-paths'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList, type AppCardStatusProps } from '@/ui/cards/app-card-details'
import { AppCommercePrice } from '@/ui/commerce/app-commerce-price'
import { isolate } from '@/ui/text/isolate'
import PartIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-rounded'
import { fitmentTag, type SearchedCar } from './fitment-tag'

interface SearchResultCardProps {
  listing: ListingSummary
  car: SearchedCar
  canCompare: boolean
  /** One of those that the page opens with. */
  first: boolean
}

export const SearchResultCard = memo(function SearchResultCard(props: SearchResultCardProps) {
  const { listing, car, canCompare, first } = props
  const distance = distanceLabel(listing)
  return (
    <AppCard label={listing.title} href={listingPath(listing.id)} padding="p-3" className="flex h-full flex-col gap-2">
      <div className="flex gap-3">
        <div className="h-30 w-28 shrink-0 overflow-hidden rounded-field">
          <BrintovaSmartImage
            fit="contain"
            source={listing.imageUrl}
            icon={PartIcon}
            eager={first}
            placeholder={listing.imageUrl && <span className="bg-sunken" />}
          />
        </div>
        <div className="flex min-w-0 flex-1 flex-col">
          <h3 className="line-clamp-2 leading-snug font-bold">{isolate(listing.title)}</h3>
          <p className="flex items-center gap-1 text-sm">
            <span className="truncate">{listing.providerName}</span>
            {listing.providerVerified && (
              <VerifiedIcon role="img" aria-label="مزود موثق" className="size-4 shrink-0 text-info" />
            )}
          </p>
          <p className="truncate text-sm text-muted">
            {customerLocationLabel(listing)}
            {distance && ` • ${distance}`}
          </p>
          <div className="mt-auto flex flex-wrap items-center justify-between gap-x-2 pt-1">
            <AppCommercePrice
              amount={priceLabels(listing).price}
              note={listing.discountPercent > 0 ? `-${listing.discountPercent}%` : null}
            />
            {listing.rating > 0 && (
              <span className="text-sm">
                <span aria-hidden className="text-star">
                  ★
                </span>{' '}
                <bdi>{ratingLabel(listing)}</bdi>
              </span>
            )}
          </div>
        </div>
      </div>
      <AppCardStatusList items={tagsOf(listing, car)} />
      <div className="mt-auto flex items-center">
        <p className="min-w-0 flex-1 truncate text-sm text-muted">{serviceLabel(listing)}</p>
        <AppButton small tone="ghost" label="المتجر" href={listing.providerId ? providerPath(listing) : undefined} />
        {canCompare && <AppButton small tone="ghost" label="مقارنة" href={comparePath(listing, listing.title)} />}
      </div>
    </AppCard>
  )
})

const authenticities: Record<string, string> = { ORIGINAL: 'أصلي', AFTERMARKET: 'بديل' }

// Without icons: drawing one takes a cheap phone longer than all the rest of a tag.
const tagsOf = (listing: ListingSummary, car: SearchedCar): AppCardStatusProps[] => [
  { label: customerAvailabilityLabel(listing), tone: listing.availableQuantity > 0 ? 'success' : 'warning' },
  { label: conditionLabel(listing) },
  { label: lookUp(authenticities, listing.authenticity) ?? 'أصالة غير محددة' },
  fitmentTag(listing, car),
]

import { Fragment, memo } from 'react'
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
import { AppCommercePrice } from '@/ui/commerce/app-commerce-price'
import { isolate } from '@/ui/text/isolate'
import PartIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-rounded'
import { fitmentTag, type SearchedCar, type Tag } from './fitment-tag'

interface SearchResultCardProps {
  listing: ListingSummary
  car: SearchedCar
  canCompare: boolean
  /** Among the first results, whose pictures load at once. */
  first: boolean
}

export const SearchResultCard = memo(function SearchResultCard(props: SearchResultCardProps) {
  const { listing, car, canCompare, first } = props
  return (
    <AppCard
      label={listing.title}
      href={listingPath(listing.id)}
      padding="p-2.5"
      className="flex h-full gap-3 max-[25rem]:gap-2"
    >
      <div className="size-20 shrink-0 max-[25rem]:size-16 self-center overflow-hidden rounded-field">
        <BrintovaSmartImage
          fit="contain"
          source={listing.imageUrl}
          icon={PartIcon}
          eager={first}
          placeholder={listing.imageUrl && <span className="bg-sunken" />}
        />
      </div>
      <div className="flex min-w-0 flex-1 flex-col text-sm leading-tight">
        <h3 className="text-[0.95rem] leading-snug font-bold">{isolate(listing.title)}</h3>
        <p className="flex items-center gap-1">
          <span className="max-w-3/5 shrink-0 truncate">{listing.providerName}</span>
          {listing.providerVerified && (
            <VerifiedIcon role="img" aria-label="مزود موثق" className="size-4 shrink-0 text-info" />
          )}
          <span className="truncate text-muted">{placeOf(listing)}</span>
        </p>
        <div className="mt-auto flex items-center justify-between gap-x-2">
          <AppCommercePrice
            size="small"
            amount={priceLabels(listing).price}
            note={listing.discountPercent > 0 ? `-${listing.discountPercent}%` : null}
          />
          {listing.rating > 0 && (
            <span>
              <span aria-hidden className="text-star">
                ★
              </span>{' '}
              <bdi>{ratingLabel(listing)}</bdi>
            </span>
          )}
        </div>
        <p className="text-muted max-[25rem]:text-[0.8rem]">
          {tagsOf(listing, car).map(({ label, tone }, index) => (
            <Fragment key={label}>
              {index > 0 && ' '}
              <span className="whitespace-nowrap">
                {index > 0 && '• '}
                <span className={tone && tones[tone]}>{label}</span>
              </span>
            </Fragment>
          ))}
        </p>
        <div className="flex items-center">
          <span className="min-w-0 flex-1 truncate text-muted">{serviceLabel(listing)}</span>
          <AppButton
            small
            tone="ghost"
            label="المتجر"
            href={listing.providerId ? providerPath(listing) : undefined}
            className="-my-3"
          />
          {canCompare && (
            <AppButton small tone="ghost" label="مقارنة" href={comparePath(listing, listing.title)} className="-my-3" />
          )}
        </div>
      </div>
    </AppCard>
  )
})

/** The city before the branch, since a narrow card cuts the line. */
const placeOf = (listing: ListingSummary) =>
  [distanceLabel(listing), ...customerLocationLabel(listing).split(' • ').reverse()].filter(Boolean).join(' • ')

const authenticities: Record<string, string> = { ORIGINAL: 'أصلي', AFTERMARKET: 'بديل' }

const tones = { success: 'font-bold text-success', warning: 'text-warning' }

/** What decides comes first. */
const tagsOf = (listing: ListingSummary, car: SearchedCar): Tag[] => [
  fitmentTag(listing, car),
  { label: customerAvailabilityLabel(listing), tone: listing.availableQuantity > 0 ? 'success' : 'warning' },
  { label: conditionLabel(listing) },
  { label: lookUp(authenticities, listing.authenticity) ?? 'أصالة غير محددة' },
]

import {
  customerAvailabilityLabel,
  customerLocationLabel,
  distanceLabel,
  isWorkshop,
  priceLabels,
  providerTypeLabel,
} from '@/data/marketplace/listing-labels'
import type { ListingSummary } from '@/data/marketplace/listing-summary'
import { listingPath } from '@/data/marketplace/marketplace-paths'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppProductCard } from '@/ui/commerce/app-product-card'
import { AppCarousel } from '@/ui/layout/app-carousel'
import CarIcon from '~icons/material-symbols/car-repair-outline-rounded'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import LocationIcon from '~icons/material-symbols/location-on-outline-rounded'
import NearIcon from '~icons/material-symbols/near-me-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { Notice } from './notice'

interface ListingStripProps {
  label: string
  listings: readonly ListingSummary[]
  emptyTitle: string
  emptyMessage: string
  /** Each of these was checked for the customer's own car. */
  fitsCar?: boolean
}

export function ListingStrip({ label, listings, emptyTitle, emptyMessage, fitsCar }: ListingStripProps) {
  if (!listings.length) {
    return <Notice title={emptyTitle} message={emptyMessage} actionLabel="فتح البحث" actionHref="/marketplace/search" />
  }
  return (
    <AppCarousel label={label} items="*:w-56 lg:*:w-60">
      {listings.map(listing => (
        <ListingCard key={listing.id} listing={listing} fitsCar={fitsCar} />
      ))}
    </AppCarousel>
  )
}

function ListingCard({ listing, fitsCar }: { listing: ListingSummary; fitsCar?: boolean }) {
  const { price, oldPrice } = priceLabels(listing)
  const isAvailable = listing.availableQuantity > 0
  const distance = distanceLabel(listing)
  return (
    <AppProductCard
      title={listing.title}
      image={<BrintovaSmartImage source={listing.imageUrl} icon={CarIcon} />}
      price={price}
      oldPrice={oldPrice}
      badge={oldPrice ? { label: 'عرض', tone: 'error' } : null}
      statuses={[
        ...(fitsCar ? [{ label: 'متوافق مع سيارتك', icon: CarIcon, tone: 'success' } as const] : []),
        { label: providerTypeLabel(listing), icon: isWorkshop(listing) ? CarIcon : StoreIcon, tone: 'primary' },
        {
          label: customerAvailabilityLabel(listing),
          icon: isAvailable ? CheckIcon : undefined,
          tone: isAvailable ? 'success' : 'warning',
        },
      ]}
      meta={[
        distance ? { icon: NearIcon, text: distance } : { icon: LocationIcon, text: customerLocationLabel(listing) },
      ]}
      href={listingPath(listing.id)}
    />
  )
}

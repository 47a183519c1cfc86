import { counted } from '@/core/format/counted'
import { addressOf } from '@/core/routes/address'
import type { FavoriteAlertItem, FollowedProviderSummary } from '@/data/favorites/favorites-models'
import {
  customerAvailabilityLabel,
  customerProviderLine,
  priceLabels,
  serviceLabel,
  warrantyLabel,
} from '@/data/marketplace/listing-labels'
import type { ListingSummary } from '@/data/marketplace/listing-summary'
import { listingPath } from '@/data/marketplace/marketplace-paths'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { isStrayPress } from '@/ui/buttons/step-rest'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppCommercePrice } from '@/ui/commerce/app-commerce-price'
import { AppStoreCard, AppWorkshopCard } from '@/ui/commerce/app-provider-card'
import { isolate } from '@/ui/text/isolate'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import HeartIcon from '~icons/material-symbols/favorite-rounded'
import FollowersIcon from '~icons/material-symbols/group-outline-rounded'
import PartIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import DeliveryIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import LocationIcon from '~icons/material-symbols/location-on-outline-rounded'
import BellIcon from '~icons/material-symbols/notifications-outline-rounded'
import UnfollowIcon from '~icons/material-symbols/person-remove-outline-rounded'
import PriceDropIcon from '~icons/material-symbols/trending-down-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import SoldOutIcon from '~icons/material-symbols/warning-outline-rounded'

interface FavoriteListingCardProps {
  listing: ListingSummary
  removing: boolean
  onRemove: () => void
  onAlerts: () => void
}

export function FavoriteListingCard(props: FavoriteListingCardProps) {
  const { listing, removing, onRemove, onAlerts } = props
  const { price, oldPrice } = priceLabels(listing)
  const isAvailable = listing.availableQuantity > 0
  return (
    <AppCard
      label={listing.title}
      busy={removing}
      href={listingPath(listing.id)}
      className="grid grid-cols-1 content-start gap-3"
    >
      <div className="flex gap-3">
        <div className="size-20.5 shrink-0 overflow-hidden rounded-field bg-sunken">
          <BrintovaSmartImage source={listing.imageUrl} icon={PartIcon} fit="contain" />
        </div>
        <div className="min-w-0 flex-1">
          <h3 className="leading-snug font-bold">{isolate(listing.title)}</h3>
          <p className="truncate text-sm text-muted">{customerProviderLine(listing)}</p>
          <AppCommercePrice amount={price} oldAmount={oldPrice} />
        </div>
        <div className="-my-2 -me-2 flex flex-col">
          <AppIconButton
            icon={HeartIcon}
            label="إزالة"
            busy={removing}
            // The next card moves up under the finger.
            onPress={event => isStrayPress(event) || onRemove()}
            className="text-danger"
          />
          <AppIconButton icon={BellIcon} label="التنبيهات" onPress={onAlerts} />
        </div>
      </div>
      <AppCardStatusList
        items={[
          { icon: DeliveryIcon, label: serviceLabel(listing) },
          { icon: VerifiedIcon, label: warrantyLabel(listing) },
          {
            icon: isAvailable ? CheckIcon : SoldOutIcon,
            label: customerAvailabilityLabel(listing),
            tone: isAvailable ? 'success' : 'warning',
          },
        ]}
      />
    </AppCard>
  )
}

interface FollowedProviderCardProps {
  provider: FollowedProviderSummary
  removing: boolean
  onUnfollow: () => void
}

export function FollowedProviderCard({ provider, removing, onUnfollow }: FollowedProviderCardProps) {
  const { id, name, providerTypeLabel, followersCount } = provider
  const service = providerService(provider)
  const known = { providerName: name, providerTypeLabel, serviceLabel: service }
  const Card = provider.organizationType === 'WORKSHOP' ? AppWorkshopCard : AppStoreCard
  return (
    <Card
      name={name}
      subtitle={`${providerTypeLabel} • ${service}`}
      status={provider.isVerified ? { icon: VerifiedIcon, label: 'موثّق', tone: 'success' } : null}
      meta={[
        { icon: LocationIcon, text: provider.cityName || 'غير محدد' },
        { icon: PartIcon, text: counted(provider.activeListings, 'عرض متاح', 'عروض متاحة') },
        ...(followersCount === null
          ? []
          : [{ icon: FollowersIcon, text: counted(followersCount, 'متابع', 'متابعين') }]),
      ]}
      actions={
        <AppButton small outlined icon={UnfollowIcon} label="إلغاء المتابعة" busy={removing} onPress={onUnfollow} />
      }
      href={addressOf('/marketplace/provider/:id', { id, ...known })}
    />
  )
}

function providerService({ supportsInstallation, supportsDelivery }: FollowedProviderSummary) {
  if (supportsInstallation) return 'توصيل + تركيب'
  return supportsDelivery ? 'توصيل' : 'استلام من الفرع'
}

export function AlertCard({ alert: { title, message, type, listingId } }: { alert: FavoriteAlertItem }) {
  return (
    <AppCard label={title} href={listingId ? listingPath(listingId) : undefined} className="flex gap-3">
      <AppIconContainer icon={type.includes('PRICE') ? PriceDropIcon : PartIcon} tone="primary" />
      <div className="min-w-0 flex-1">
        <h3 className="font-bold">{isolate(title)}</h3>
        <p className="text-sm text-muted">{message}</p>
      </div>
    </AppCard>
  )
}

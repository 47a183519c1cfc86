import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { cartRepository } from '@/data/cart/cart-repository'
import type { ListingCompatibilityResult } from '@/data/marketplace/listing/fitment'
import type { ListingDetail } from '@/data/marketplace/listing/listing-detail'
import { priceLabels, providerTypeLabel, serviceLabel } from '@/data/marketplace/listing-labels'
import type { ListingSummary } from '@/data/marketplace/listing-summary'
import { useAction } from '@/shell/saving/use-action'
import { AppCommercePrice } from '@/ui/commerce/app-commerce-price'
import { AppCommerceStickyActionBar } from '@/ui/commerce/app-commerce-sticky-action-bar'
import { ask } from '@/ui/dialogs/ask'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import CartIcon from '~icons/material-symbols/shopping-cart-checkout-rounded'
import { AddedToCart } from './added-to-cart'

/** Puts an offer into the cart and then asks where to go on. Busy until that is answered. */
export function useAddToCart() {
  return useAction(({ summary }: ListingDetail, quantity: number) => cartRepository.addItem(summary.id, quantity), {
    lookIn: 'السلة',
    onDone: async (_, { summary, imageUrls }, quantity) => {
      const image = summary.imageUrl || imageUrls[0]
      const next = await ask(AddedToCart, { listing: summary, image, quantity })
      if (next === 'checkout') go('/marketplace/checkout-preview')
    },
  })
}

interface PurchaseBarProps {
  detail: ListingDetail
  verdict: ListingCompatibilityResult
  quantity: number
  busy: boolean
  onAdd: () => void
  isCustomer: boolean
}

export function PurchaseBar({ detail, verdict, quantity, busy, onAdd, isCustomer }: PurchaseBarProps) {
  const { summary } = detail
  const isInStock = summary.availableQuantity > 0
  const canAdd = isInStock && verdict.canOrder
  const lacksCarData = isCustomer && verdict.status === 'insufficientInformation'
  return (
    <AppCommerceStickyActionBar
      label={isInStock ? labels[verdict.status] : 'غير متوفر'}
      icon={canAdd ? CartIcon : CarIcon}
      onPress={canAdd ? onAdd : undefined}
      href={isInStock && !canAdd && lacksCarData ? '/customer/vehicles' : undefined}
      busy={busy}
      secondaryLabel={isCustomer ? 'اسأل المزود' : undefined}
      secondaryHref={chatPath(summary)}
      summary={
        <div className="grid">
          <span className="truncate text-xs text-muted">{`${quantity} × ${serviceLabel(summary)}`}</span>
          <AppCommercePrice amount={priceLabels(summary, quantity).price} />
        </div>
      }
    />
  )
}

const labels: Record<ListingCompatibilityResult['status'], string> = {
  compatible: 'إضافة للسلة',
  needsVerification: 'إضافة مع التحقق',
  notCompatible: 'غير متوافق',
  insufficientInformation: 'أكمل بيانات السيارة',
}

const chatPath = (listing: ListingSummary) =>
  addressOf('/customer/chat', {
    listingId: listing.id,
    listingTitle: listing.title,
    providerName: listing.providerName,
    providerTypeLabel: providerTypeLabel(listing),
    serviceLabel: serviceLabel(listing),
  })

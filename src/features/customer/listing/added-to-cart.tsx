import { priceLabels } from '@/data/marketplace/listing-labels'
import type { ListingSummary } from '@/data/marketplace/listing-summary'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppButton } from '@/ui/buttons/app-button'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppCommercePrice } from '@/ui/commerce/app-commerce-price'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { isolate } from '@/ui/text/isolate'
import CheckIcon from '~icons/material-symbols/check-circle-outline-rounded'
import PartIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import SearchIcon from '~icons/material-symbols/search-rounded'
import CheckoutIcon from '~icons/material-symbols/shopping-cart-checkout-rounded'

interface AddedToCartProps {
  listing: ListingSummary
  image: string | undefined
  quantity: number
}

/** Says what lies in the cart now, and asks where to go on. */
export function AddedToCart({ listing, image, quantity, answer }: AddedToCartProps & Asked<'checkout'>) {
  return (
    <AppDialog
      kind="sheet"
      title="تمت إضافة القطعة للسلة"
      onDismiss={() => answer()}
      actions={
        <>
          <AppButton icon={CheckoutIcon} label="إتمام الطلب" onPress={() => answer('checkout')} />
          <AppButton outlined icon={SearchIcon} label="متابعة التسوق" onPress={() => answer()} />
        </>
      }
    >
      <div className="flex items-center gap-3">
        <AppIconContainer icon={CheckIcon} tone="success" />
        <p>يمكنك متابعة التسوق أو الانتقال مباشرة لإتمام الطلب.</p>
      </div>
      <div className="mt-4 flex items-center gap-3 rounded-card border border-line p-3">
        <div className="size-18 shrink-0 overflow-hidden rounded-field">
          <BrintovaSmartImage fit="contain" source={image} icon={PartIcon} />
        </div>
        <div className="min-w-0 flex-1">
          <div className="leading-snug font-bold">{isolate(listing.title)}</div>
          <bdi className="text-sm text-muted">{`${quantity} × ${priceLabels(listing).price}`}</bdi>
        </div>
        <AppCommercePrice amount={priceLabels(listing, quantity).price} />
      </div>
    </AppDialog>
  )
}

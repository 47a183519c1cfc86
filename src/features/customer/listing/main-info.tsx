import { priceLabels } from '@/data/marketplace/listing-labels'
import { type ListingSummary, salePercent } from '@/data/marketplace/listing-summary'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardMetaList, AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommercePrice } from '@/ui/commerce/app-commerce-price'
import { AppSkeletonBox } from '@/ui/feedback/skeletons'
import { isolate } from '@/ui/text/isolate'
import CategoryIcon from '~icons/material-symbols/category-outline-rounded'
import StockIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import LocationIcon from '~icons/material-symbols/location-on-outline-rounded'
import BrandIcon from '~icons/material-symbols/workspace-premium-outline-rounded'

export function MainInfo({ listing }: { listing: ListingSummary }) {
  const { price, oldPrice } = priceLabels(listing)
  return (
    <AppCard className="grid gap-2">
      <h2 className="text-xl leading-snug font-bold">{isolate(listing.title)}</h2>
      <AppCardMetaList
        lines={[
          { icon: CategoryIcon, text: listing.categoryName || 'تصنيف غير محدد' },
          { icon: BrandIcon, text: listing.brandName || 'علامة غير محددة' },
          { icon: LocationIcon, text: listing.cityName || 'مدينة غير محددة' },
        ]}
      />
      <div className="flex flex-wrap items-end justify-between gap-3">
        <div>
          <div className="text-sm text-muted">السعر الحالي</div>
          <AppCommercePrice
            size="large"
            amount={price}
            oldAmount={oldPrice}
            note={oldPrice && `خصم ${salePercent(listing)}%`}
          />
        </div>
        <StockBadge count={listing.availableQuantity} />
      </div>
    </AppCard>
  )
}

/** `text` is undefined while it loads. */
export function Description({ text }: { text: string | undefined }) {
  return (
    <AppPanel title="الوصف">
      {text === undefined ? (
        <AppSkeletonBox className="mt-2 h-10" />
      ) : (
        <p>{isolate(text) || 'لا يوجد وصف إضافي من المزود.'}</p>
      )}
    </AppPanel>
  )
}

function StockBadge({ count }: { count: number }) {
  if (count <= 0) return <AppCardStatus icon={StockIcon} tone="error" label="نافد" />
  if (count <= 3) return <AppCardStatus icon={StockIcon} tone="warning" label={`متاح ${count} فقط`} />
  return <AppCardStatus icon={StockIcon} tone="success" label={`متاح ${count}`} />
}

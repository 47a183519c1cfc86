import { counted } from '@/core/format/counted'
import type { MerchantListingModel as Listing } from '@/data/merchant/listings/merchant-listing'
import { merchantMoney } from '@/data/merchant/merchant-money'
import { ListingPicture } from '@/features/shared/listings/listing-picture'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, type AppCardStatusProps } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import { AppActions, type RowActions } from '@/ui/lists/app-actions'
import type { Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import { detailsAddress, ListingCodes } from '../listing-parts'

function statusOf(listing: Listing): AppCardStatusProps {
  if (listing.isRejected) return { label: 'مرفوض', tone: 'error' }
  if (listing.isUnderReview) return { label: 'قيد المراجعة', tone: 'info' }
  if (listing.isArchived) return { label: 'مؤرشف', tone: 'neutral' }
  if (listing.isPaused) return { label: 'متوقف مؤقتاً', tone: 'warning' }
  if (listing.isOutOfStock || listing.availableQuantity <= 0) return { label: 'نفد المخزون', tone: 'error' }
  if (listing.needsStockAttention) return { label: 'منخفض المخزون', tone: 'error' }
  return listing.isCurrentlyPublished ? { label: 'منشور الآن', tone: 'success' } : { label: 'مسودة', tone: 'neutral' }
}

const branchOf = (listing: Listing) => listing.branchName?.trim() || 'غير مرتبط بفرع'

function Price({ listing: { unitPrice, salePrice, currency } }: { listing: Listing }) {
  const isOnOffer = salePrice !== null && salePrice > 0 && salePrice < unitPrice
  return (
    <span className="inline-flex flex-col items-start leading-tight *:whitespace-nowrap">
      <bdi className="font-bold">{merchantMoney(isOnOffer ? salePrice : unitPrice, currency)}</bdi>
      {isOnOffer && <bdi className="text-xs text-muted line-through">{merchantMoney(unitPrice, currency)}</bdi>}
    </span>
  )
}

function Stock({ listing }: { listing: Listing }) {
  return (
    <span className={cx('font-bold whitespace-nowrap', listing.needsStockAttention ? 'text-danger' : 'text-success')}>
      {counted(listing.availableQuantity, 'قطعة', 'قطع')}
    </span>
  )
}

function Fit({ listing: { compatibilityText } }: { listing: Listing }) {
  return (
    <span className="line-clamp-2 text-sm font-normal text-muted">
      {isolate(compatibilityText ? `متوافق: ${compatibilityText}` : 'لم يحدد توافق السيارات')}
    </span>
  )
}

export function ProductCard({ listing, actions }: { listing: Listing; actions: RowActions }) {
  const status = statusOf(listing)
  return (
    <AppCard
      label={`المنتج ${listing.title} - ${status.label}`}
      href={detailsAddress(listing)}
      tone={listing.isRejected || listing.isOutOfStock ? 'warning' : 'standard'}
      padding="p-3"
      className="flex flex-col gap-2"
    >
      <div className="flex gap-3">
        <ListingPicture source={listing.imageUrl} size="size-20" />
        <div className="min-w-0 flex-1">
          <div className="leading-snug font-bold">{isolate(listing.title)}</div>
          <ListingCodes listing={listing} />
          <div className="text-sm text-muted">
            <Joined parts={[`الفرع: ${branchOf(listing)}`, listing.cityName]} />
          </div>
          <Fit listing={listing} />
        </div>
      </div>
      <div className="mt-auto flex flex-wrap items-center justify-between gap-x-3 gap-y-1 border-t border-line pt-2">
        <AppCardStatus {...status} />
        <span className="text-sm text-muted">
          المخزون <Stock listing={listing} />
        </span>
        <Price listing={listing} />
      </div>
      <AppActions actions={actions} />
    </AppCard>
  )
}

export const listingColumns: Columns<Listing> = [
  {
    title: 'المنتج',
    cell: listing => (
      <span className="flex items-center gap-3">
        <ListingPicture source={listing.imageUrl} size="size-14" />
        <span className="min-w-0">
          {isolate(listing.title)}
          <ListingCodes listing={listing} />
          <Fit listing={listing} />
        </span>
      </span>
    ),
  },
  { title: 'الفرع', cell: branchOf, note: listing => listing.cityName },
  { title: 'السعر', cell: listing => <Price listing={listing} /> },
  {
    title: 'الحالة والمخزون',
    cell: listing => <AppCardStatus {...statusOf(listing)} />,
    note: listing => <Stock listing={listing} />,
  },
]

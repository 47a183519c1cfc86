import {
  branchNameOf,
  codeOf,
  expiryStatus,
  forSaleOf,
  freeOf,
  listingAvailability,
  stockStatus,
} from '@/data/merchant/inventory/stock-rules'
import type { MerchantListingModel as Listing } from '@/data/merchant/listings/merchant-listing'
import { ListingPicture } from '@/features/shared/listings/listing-picture'
import { FigureRow } from '@/features/shared/stock/stock-figures'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppActions, type RowActions } from '@/ui/lists/app-actions'
import type { Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'

const offSale = 'المخزون محفوظ فعليًا، لكن المنتج غير متاح للعملاء حتى إعادة نشره من صفحة المنتجات.'

export const codeLine = (listing: Listing) => `SKU / رقم القطعة: ${codeOf(listing) ?? '-'}`

const quantities: [string, (listing: Listing) => number][] = [
  ['المخزون', listing => listing.availableQuantity],
  ['المحجوز', listing => listing.reservedQuantity],
  ['المتاح غير المحجوز', freeOf],
  ['المتاح للبيع', forSaleOf],
]

export const stockColumns: Columns<Listing> = [
  { title: 'المنتج', cell: listing => listing.title, note: codeOf, sortBy: listing => listing.title },
  {
    title: 'المخزون',
    cell: listing => listing.availableQuantity,
    note: listing => `المحجوز: ${listing.reservedQuantity}`,
    sortBy: listing => listing.availableQuantity,
  },
  {
    title: 'المتاح للبيع',
    cell: forSaleOf,
    note: listing => !listing.isSellableNow && `المتاح غير المحجوز: ${freeOf(listing)}`,
    sortBy: forSaleOf,
  },
  { title: 'الحالة', cell: listing => <Badges listing={listing} /> },
]

function Badges({ listing }: { listing: Listing }) {
  const expiry = expiryStatus(listing)
  return (
    <div className="flex flex-wrap gap-1.5">
      <AppCardStatus {...stockStatus(listing)} />
      <AppCardStatus {...listingAvailability(listing)} title={listing.isCurrentlyPublished ? undefined : offSale} />
      {expiry === 'expiringSoon' && <AppCardStatus label="قريب الانتهاء" tone="warning" />}
      {expiry === 'expired' && <AppCardStatus label="منتهي الصلاحية" tone="error" />}
    </div>
  )
}

export function InventoryItemCard({ listing, actions }: { listing: Listing; actions: RowActions }) {
  return (
    <AppCard label={listing.title} padding="p-3" className="flex flex-col gap-2">
      <div className="flex gap-3">
        <ListingPicture source={listing.imageUrl} size="size-16" />
        <div className="min-w-0 flex-1 text-sm text-muted">
          <div className="text-base leading-snug font-bold text-ink">{isolate(listing.title)}</div>
          <div>{isolate(codeLine(listing))}</div>
          <div>الفرع: {branchNameOf(listing)}</div>
        </div>
      </div>
      <Badges listing={listing} />
      <div className="rounded-field bg-sunken py-1.5">
        <FigureRow figures={quantities.map(([label, figure]) => [label, figure(listing)])} />
      </div>
      {!listing.isCurrentlyPublished && <p className="text-xs text-muted">{offSale}</p>}
      <AppActions actions={actions} className="mt-auto flex-wrap" />
    </AppCard>
  )
}

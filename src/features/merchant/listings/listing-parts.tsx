import { sumOf } from '@/core/format/amounts'
import { counted } from '@/core/format/counted'
import { addressOf } from '@/core/routes/address'
import type { MerchantListingModel } from '@/data/merchant/listings/merchant-listing'
import { AppSteps } from '@/ui/layout/app-steps'
import { isolate } from '@/ui/text/isolate'

export const detailsAddress = ({ id }: MerchantListingModel) => addressOf('/merchant/listings/:id/details', { id })

export function ListingCodes({ listing }: { listing: MerchantListingModel }) {
  return (
    <span className="flex flex-wrap gap-x-3 text-sm font-normal text-muted">
      <span>{isolate(`رقم القطعة: ${listing.partNumber ?? '-'}`)}</span>
      <bdi>SKU: {listing.sku ?? '-'}</bdi>
    </span>
  )
}

/** Of what goes off sale: customers have ordered some of it already, and get it all the same. */
export function reservedNote(...listings: MerchantListingModel[]) {
  const reserved = sumOf(listings, one => one.reservedQuantity)
  return reserved > 0 ? `\nمحجوز لطلبات لم تكتمل: ${counted(reserved, 'قطعة', 'قطع')}. يبقى تسليمها عليك.` : ''
}

/** What the form goes through, in one row on the smallest phone too. */
export const ListingSteps = (steps: { label: string; steps: readonly string[] }) => (
  <div className="max-sm:*:gap-1 max-sm:*:text-xs max-sm:[&_li]:gap-1">
    <AppSteps {...steps} current={1} />
  </div>
)

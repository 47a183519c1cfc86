import { addressOf } from '@/core/routes/address'
import type { MerchantListingModel } from '@/data/merchant/listings/merchant-listing'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'
import PartIcon from '~icons/material-symbols/settings-outline-rounded'

export const detailsAddress = ({ id }: MerchantListingModel) => addressOf('/merchant/listings/:id/details', { id })

export const listingMoney = (amount: number, currency: string) => `${amount.toFixed(2)} ${currency}`

export function ListingPicture({ source, size, alt }: { source: string | null; size: string; alt?: string }) {
  return (
    <span className={cx('block shrink-0 overflow-hidden rounded-field border border-line', size)}>
      <BrintovaSmartImage source={source} alt={alt} icon={PartIcon} />
    </span>
  )
}

export function ListingCodes({ listing }: { listing: MerchantListingModel }) {
  return (
    <span className="flex flex-wrap gap-x-3 text-sm font-normal text-muted">
      <span>{isolate(`رقم القطعة: ${listing.partNumber ?? '-'}`)}</span>
      <bdi>SKU: {listing.sku ?? '-'}</bdi>
    </span>
  )
}

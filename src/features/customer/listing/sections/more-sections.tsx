import { formatDate } from '@/core/time/time'
import type { ListingDetail } from '@/data/marketplace/listing/listing-detail'
import {
  conditionLabel,
  customerAvailabilityLabel,
  customerLocationLabel,
  distanceLabel,
  priceLabels,
  serviceLabel,
} from '@/data/marketplace/listing-labels'
import { listingPath } from '@/data/marketplace/marketplace-paths'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppProductCard } from '@/ui/commerce/app-product-card'
import { AppStars } from '@/ui/fields/app-stars'
import { AppCarousel } from '@/ui/layout/app-carousel'
import { AppFacts } from '@/ui/layout/app-facts'
import CarIcon from '~icons/material-symbols/car-repair-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import VerifiedUserIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { publicSpecifications } from './listing-specifications'
import { BranchAvailability, OffersComparison, Provider } from './offer-panels'

const stack = 'grid grid-cols-1 gap-5'

/** Everything else that there is to know, for who reads on. */
export function MoreSections({ detail, isCustomer }: { detail: ListingDetail; isCustomer: boolean }) {
  return (
    <>
      <div className={stack}>
        {detail.offers.length > 1 && <OffersComparison detail={detail} canCompare={isCustomer} />}
        <Provider detail={detail} />
        {detail.branchAvailability.length > 0 && <BranchAvailability detail={detail} />}
      </div>
      <div className={stack}>
        <Specifications detail={detail} />
        {detail.partNumbers.length > 0 && <PartNumbers numbers={detail.partNumbers} />}
        <Reviews detail={detail} />
      </div>
      {detail.similarListings.length > 0 && <SimilarListings detail={detail} />}
    </>
  )
}

function Specifications({ detail }: { detail: ListingDetail }) {
  const { summary, specifications, publishedAt } = detail
  const distance = distanceLabel(summary)
  return (
    <AppPanel title="مواصفات القطعة">
      <AppFacts
        facts={[
          ['حالة القطعة', conditionLabel(summary)],
          ['العلامة', summary.brandName || 'غير محددة'],
          ['التصنيف', summary.categoryName || 'غير محدد'],
          ['رقم القطعة / SKU', summary.sku || 'غير متوفر'],
          ['رقم OEM', summary.oemNumber || 'غير متوفر'],
          ['التوفر', customerAvailabilityLabel(summary)],
          ['طريقة الخدمة', serviceLabel(summary)],
          ['موقع المزود', customerLocationLabel(summary)],
          ...(distance ? [['القرب منك', distance] as const] : []),
          ['تاريخ النشر', publishedAt ? formatDate(publishedAt, 'yyyy-MM-dd') : 'غير محدد'],
          ...publicSpecifications(specifications),
        ]}
      />
    </AppPanel>
  )
}

function PartNumbers({ numbers }: { numbers: readonly string[] }) {
  return (
    <AppPanel title="أرقام القطعة">
      <div className="mt-2 flex flex-wrap gap-3">
        {[...new Set(numbers)].map(number => (
          <AppCopyButton key={number} named outlined small text={number} label={number} done="تم نسخ رقم القطعة" />
        ))}
      </div>
    </AppPanel>
  )
}

function Reviews({ detail: { reviewSummary, reviews } }: { detail: ListingDetail }) {
  const { product, provider, combined } = reviewSummary
  return (
    <AppPanel
      title="تقييمات العملاء"
      trailing={
        <span className="flex items-center gap-1 font-bold">
          <VerifiedUserIcon aria-hidden className="size-5 text-success" />
          <bdi>{`${combined.rating.toFixed(1)} (${combined.count})`}</bdi>
        </span>
      }
    >
      <p className="text-sm text-muted">
        {`تقييم المنتج ${product.rating.toFixed(1)} (${product.count}) • تقييم المزود ${provider.rating.toFixed(1)} (${provider.count})`}
      </p>
      {reviews.length === 0 && <p className="mt-3">لا توجد تقييمات منشورة بعد.</p>}
      <ul className="divide-y divide-line">
        {reviews.slice(0, 5).map((review, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: reviews have no identifier, and no state
          <li key={index} className="py-3">
            <div className="flex flex-wrap items-center gap-2">
              <span className="font-bold">{review.reviewerName}</span>
              {review.verifiedPurchase && <AppCardStatus icon={VerifiedIcon} tone="success" label="شراء موثق" />}
            </div>
            <AppStars value={review.rating} />
            {review.comment && <p>{review.comment}</p>}
          </li>
        ))}
      </ul>
    </AppPanel>
  )
}

function SimilarListings({ detail: { similarListings } }: { detail: ListingDetail }) {
  return (
    <section className="grid grid-cols-1 gap-2 lg:col-span-2">
      <h2 className="text-lg font-bold">عروض مشابهة</h2>
      <AppCarousel label="عروض مشابهة" items="*:w-42.5 lg:*:w-52">
        {similarListings.map(listing => (
          <AppProductCard
            key={listing.id}
            title={listing.title}
            image={<BrintovaSmartImage source={listing.imageUrl} icon={CarIcon} />}
            price={priceLabels(listing).price}
            href={listingPath(listing.id)}
          />
        ))}
      </AppCarousel>
    </section>
  )
}

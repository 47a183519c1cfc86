import { counted } from '@/core/format/counted'
import type { ListingDetail } from '@/data/marketplace/listing/listing-detail'
import {
  conditionLabel,
  isWorkshop,
  priceLabels,
  providerTypeLabel,
  ratingLabel,
  serviceLabel,
  warrantyLabel,
} from '@/data/marketplace/listing-labels'
import { type ListingSummary, priceToPay } from '@/data/marketplace/listing-summary'
import { comparePath, listingPath, providerPath, providerReviewsPath } from '@/data/marketplace/marketplace-paths'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppFacts } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import WorkshopIcon from '~icons/material-symbols/car-repair-outline-rounded'
import CompareIcon from '~icons/material-symbols/compare-arrows-rounded'
import ReviewsIcon from '~icons/material-symbols/reviews-outline-rounded'
import BranchIcon from '~icons/material-symbols/store-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'

/** The page of another offer; the one on screen leads nowhere. */
const otherOffer = (id: string, { summary }: ListingDetail) => (id && id !== summary.id ? listingPath(id) : undefined)

export function OffersComparison({ detail, canCompare }: { detail: ListingDetail; canCompare: boolean }) {
  const { summary } = detail
  const offers = [...detail.offers].sort((one, other) => priceToPay(one) - priceToPay(other))
  const [cheapest] = offers
  return (
    <AppPanel
      title="عروض التجار والمقارنة"
      trailing={<span className="font-bold">{counted(offers.length, 'عرض', 'عروض')}</span>}
    >
      {cheapest && (
        <p className="text-sm text-muted">
          {isolate(`أقل سعر متاح: ${priceLabels(cheapest).price} لدى ${cheapest.providerName}`)}
        </p>
      )}
      <div className="divide-y divide-line">
        {offers.slice(0, 3).map(offer => (
          <AppTile
            key={offer.id}
            leading={
              <AppIconContainer
                icon={offer.providerVerified ? VerifiedIcon : StoreIcon}
                tone={offer.providerVerified ? 'success' : 'primary'}
              />
            }
            title={offer.providerName}
            text={[conditionLabel(offer), warrantyLabel(offer), ratingLabel(offer)].join(' • ')}
            trailing={<bdi className="shrink-0 font-bold">{priceLabels(offer).price}</bdi>}
            href={otherOffer(offer.id, detail)}
          />
        ))}
      </div>
      {canCompare && (
        <AppButton
          outlined
          wide
          icon={CompareIcon}
          label="مقارنة الأسعار والضمان والتوفر"
          href={comparePath(summary, summary.oemNumber || summary.title)}
        />
      )}
    </AppPanel>
  )
}

export function Provider({ detail }: { detail: ListingDetail }) {
  const { summary, stats, deliveryInfo } = detail
  const type = providerTypeLabel(summary)
  return (
    <AppCard
      tone={isWorkshop(summary) ? 'accent' : 'elevated'}
      // Many names begin with the word already.
      label={summary.providerName.startsWith(type) ? summary.providerName : `${type} ${summary.providerName}`}
      href={providerPath(summary)}
    >
      <h2 className="text-lg font-bold">المزود والفرع</h2>
      <div className="mt-2 flex items-center gap-3">
        <AppIconContainer icon={isWorkshop(summary) ? WorkshopIcon : StoreIcon} tone="primary" size="size-14" />
        <div className="min-w-0 flex-1">
          <div className="flex items-center gap-1 font-bold">
            <span className="truncate">{summary.providerName}</span>
            {summary.providerVerified && (
              <VerifiedIcon role="img" aria-label="مزود موثق" className="size-5 shrink-0 text-success" />
            )}
          </div>
          <div className="text-sm text-muted">{`${type} • ${serviceLabel(summary)}`}</div>
        </div>
      </div>
      <AppFacts
        facts={[
          ['التقييم', stats.rating > 0 ? stats.rating.toFixed(1) : 'جديد'],
          ['طلبات مكتملة', stats.completedOrders],
          ['الفرع', deliveryInfo.branchName || 'حسب المزود'],
          ['العنوان', deliveryInfo.address || summary.cityName || 'غير محدد'],
          ...(deliveryInfo.phone ? [['الهاتف', deliveryInfo.phone] as const] : []),
        ]}
      />
      <div className="mt-2 flex flex-wrap gap-3 max-sm:*:grow">
        <AppButton tone="soft" icon={StoreIcon} label="ملف المزود" href={providerPath(summary)} />
        <AppButton outlined icon={ReviewsIcon} label="التقييمات" href={reviewsPath(summary)} />
      </div>
    </AppCard>
  )
}

const reviewsPath = ({ organizationId, providerId, providerName, providerType }: ListingSummary) =>
  providerReviewsPath({
    id: organizationId || providerId || providerName,
    providerName,
    providerType: providerType || 'MERCHANT',
  })

export function BranchAvailability({ detail }: { detail: ListingDetail }) {
  return (
    <AppPanel title="توفر الفروع">
      <div className="divide-y divide-line">
        {detail.branchAvailability.map((branch, index) => {
          const isAvailable = branch.availableQuantity > 0
          const about = [
            branch.cityName,
            branch.districtName,
            branch.supportsPickup && 'استلام',
            branch.supportsDelivery && 'توصيل',
            branch.supportsInstallation && 'تركيب',
          ]
          return (
            <AppTile
              // biome-ignore lint/suspicious/noArrayIndexKey: branches may share a name, and have no state
              key={index}
              leading={<AppIconContainer icon={BranchIcon} tone={isAvailable ? 'success' : 'error'} />}
              title={branch.branchName}
              text={about.filter(Boolean).join(' • ')}
              trailing={<span className="shrink-0 text-sm font-bold">{isAvailable ? 'متوفر' : 'غير متوفر'}</span>}
              href={otherOffer(branch.listingId, detail)}
            />
          )
        })}
      </div>
    </AppPanel>
  )
}

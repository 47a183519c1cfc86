import { counted } from '@/core/format/counted'
import { type ProviderReviewsBundle, reviewedKind } from '@/data/providers/provider-reviews'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppStars } from '@/ui/fields/app-stars'
import WorkshopIcon from '~icons/material-symbols/car-repair-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'

interface ReviewsSummaryProps {
  name: string
  type: string
  bundle: ProviderReviewsBundle
}

export function ReviewsSummary({ name, type, bundle }: ReviewsSummaryProps) {
  const { averageRating, totalReviews, distribution, verifiedCount } = bundle
  const isWorkshop = reviewedKind(type) === 'WORKSHOP'
  return (
    <AppCommerceHero
      icon={isWorkshop ? WorkshopIcon : StoreIcon}
      title={name.trim() || 'مزود برنتوفا'}
      eyebrow={isWorkshop ? 'تقييمات الورشة' : 'تقييمات المتجر'}
    >
      {verifiedCount > 0 && (
        <div className="flex">
          <AppCardStatus icon={VerifiedIcon} tone="success" label={`${verifiedCount} شراء موثق`} />
        </div>
      )}
      <div className="@container">
        <div className="flex flex-col gap-4 @min-[650px]:flex-row @min-[650px]:items-center">
          <div className="flex shrink-0 flex-wrap items-center gap-x-3 @min-[650px]:w-45 @min-[650px]:flex-col">
            <span className="text-4xl font-bold">{averageRating.toFixed(1)}</span>
            <Stars value={averageRating} className="text-[1.15rem]" />
            <span className="text-white/85">{counted(totalReviews, 'تقييم', 'تقييمات')}</span>
          </div>
          <ul className="grid flex-1 gap-2">
            {[5, 4, 3, 2, 1].map(stars => {
              const count = distribution[stars] ?? 0
              return (
                <li key={stars} className="flex items-center gap-2 text-sm">
                  <bdi className="w-10.5">{`${stars} ★`}</bdi>
                  <div className="flex-1">
                    <AppProgressBar label={`${stars} ★`} value={(count / Math.max(1, totalReviews)) * 100} />
                  </div>
                  <span className="w-7.5 text-end">{count}</span>
                </li>
              )
            })}
          </ul>
        </div>
      </div>
    </AppCommerceHero>
  )
}

/** Beside the number that they draw. A star is never fuller than the reviews made it. */
export const Stars = ({ value, className }: { value: number; className?: string }) => (
  <span aria-hidden className="inline-flex">
    <AppStars value={Math.floor(value * 2) / 2} className={className} />
  </span>
)

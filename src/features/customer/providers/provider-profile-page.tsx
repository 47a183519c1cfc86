import { counted } from '@/core/format/counted'
import { UserFacingError } from '@/core/http/api-exception'
import { useAuth } from '@/data/auth/auth-controller'
import { MarketplaceProviderProfile } from '@/data/providers/provider-profile'
import type { ProviderReviewsBundle } from '@/data/providers/provider-reviews'
import { providerProfileQuery, providerReviewsQuery } from '@/data/providers/providers-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppCommerceTrustStrip } from '@/ui/commerce/app-commerce-trust-strip'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import InstallationIcon from '~icons/material-symbols/build-outline-rounded'
import WorkshopIcon from '~icons/material-symbols/car-repair-outline-rounded'
import DeliveryIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import ShieldIcon from '~icons/material-symbols/shield-outline-rounded'
import StarIcon from '~icons/material-symbols/star-rounded'
import BranchIcon from '~icons/material-symbols/store-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { ProviderActions } from './provider-actions'
import { BusinessHoursCard, ProviderOverviewCard, TrustPolicyCard } from './provider-facts'
import { isNotFound, ProviderNotFound } from './provider-not-found'

interface MarketplaceProviderProfilePageProps {
  providerId: string
  providerName: string
  providerTypeLabel: string
  serviceLabel: string
  cityName: string | null
  listingTitle: string | null
  listingId: string | null
}

/** Shows at once what the page before this one knew, and the rest when the server has answered. */
export function MarketplaceProviderProfilePage(props: MarketplaceProviderProfilePageProps) {
  const { providerId, listingTitle, listingId } = props
  const isCustomer = useAuth(state => state.canAccessCustomerArea)
  const fallback = MarketplaceProviderProfile.fallback({ ...props, id: providerId })
  const loaded = usePageData(providerProfileQuery(fallback))
  const profile = loaded.data ?? fallback
  const reviewsId = profile.internalId || providerId
  const reviews = usePageData({
    ...providerReviewsQuery({ id: reviewsId, type: profile.organizationType }),
    // They stand under the provider's own number, which comes with the profile.
    enabled: !loaded.loading,
  })
  const refresh = async () => {
    await loaded.reload()
    await reviews.reload()
  }
  if (isNotFound(loaded.error)) return <ProviderNotFound title="ملف المزود" />
  return (
    <AppScaffold title={profile.name || 'ملف المزود'} onRefresh={refresh}>
      <div className="relative grid grid-cols-1 gap-4">
        {(loaded.reloading || reviews.reloading) && (
          <div className="absolute inset-x-0 -top-2">
            <AppProgressBar label="جاري التحميل..." className="h-0.5 text-primary" />
          </div>
        )}
        <ProviderHero profile={profile} listingTitle={listingTitle} />
        {loaded.error && (
          <AppNotice live tone="warning" actionLabel="تحديث" onAction={refresh} busy={loaded.reloading}>
            {`تعذر تحديث بعض بيانات المزود: ${UserFacingError.message(loaded.error)}`}
          </AppNotice>
        )}
        <TrustSection
          profile={profile}
          reviews={reviews.data}
          // Under a number that is only guessed, no reviews are found.
          hasFailed={Boolean(loaded.data ? reviews.error : loaded.error)}
        />
        <ProviderActions
          profile={profile}
          providerId={profile.id || providerId}
          reviewsId={reviewsId}
          isCustomer={isCustomer}
          listingId={listingId}
          listingTitle={listingTitle}
        />
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
          {loaded.data ? (
            <ProviderOverviewCard profile={profile} />
          ) : (
            !loaded.error && <AppCardSkeletonList count={1} />
          )}
          {profile.businessHours.length > 0 && <BusinessHoursCard lines={profile.businessHours} />}
          <TrustPolicyCard isWorkshop={isWorkshop(profile)} />
        </div>
      </div>
    </AppScaffold>
  )
}

const isWorkshop = ({ organizationType }: MarketplaceProviderProfile) => organizationType === 'WORKSHOP'

function ProviderHero({ profile, listingTitle }: { profile: MarketplaceProviderProfile; listingTitle: string | null }) {
  return (
    <AppCommerceHero
      icon={isWorkshop(profile) ? WorkshopIcon : StoreIcon}
      title={profile.name || 'مزود غير محدد'}
      subtitle={[profile.providerTypeLabel, profile.cityName, profile.districtName].filter(Boolean).join(' • ')}
      eyebrow={listingTitle?.trim() ? `وصلت من عرض: ${listingTitle}` : profile.serviceLabel}
    />
  )
}

interface TrustSectionProps {
  profile: MarketplaceProviderProfile
  /** Undefined while they load: only who certainly has none is called new. */
  reviews: ProviderReviewsBundle | undefined
  hasFailed: boolean
}

function TrustSection({ profile, reviews, hasFailed }: TrustSectionProps) {
  const { averageRating = 0, totalReviews = 0 } = reviews ?? {}
  const { supportsDelivery, supportsPickup, supportsInstallation } = profile
  return (
    <AppCommerceTrustStrip
      items={[
        reviews && (totalReviews || !hasFailed)
          ? {
              icon: StarIcon,
              title: averageRating > 0 ? averageRating.toFixed(1) : 'جديد',
              caption: totalReviews > 0 ? counted(totalReviews, 'تقييم', 'تقييمات') : 'لا تقييمات بعد',
            }
          : { icon: StarIcon, title: 'التقييم', caption: hasFailed ? 'تعذر التحميل' : 'جاري التحميل...' },
        supportsDelivery
          ? { icon: DeliveryIcon, title: 'توصيل', caption: 'متاح حسب العنوان' }
          : { icon: BranchIcon, title: 'استلام', caption: supportsPickup ? 'من الفرع' : 'حسب العرض' },
        supportsInstallation
          ? { icon: InstallationIcon, title: 'تركيب', caption: 'متاح' }
          : { icon: ShieldIcon, title: 'تعامل موثق', caption: 'داخل برنتوفا' },
      ]}
    />
  )
}

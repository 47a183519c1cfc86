import { useState } from 'react'
import { counted } from '@/core/format/counted'
import { type ProviderReviewsBundle, reviewedKind } from '@/data/providers/provider-reviews'
import { providerNameQuery, providerReviewsQuery } from '@/data/providers/providers-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardSkeletonList, AppSkeletonBox } from '@/ui/feedback/skeletons'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppChip } from '@/ui/fields/toggles'
import { AppAnimatedListView } from '@/ui/layout/app-animated-list-view'
import ResetIcon from '~icons/material-symbols/restart-alt-rounded'
import ReviewsIcon from '~icons/material-symbols/reviews-outline-rounded'
import SortIcon from '~icons/material-symbols/swap-vert-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import { isNotFound, ProviderNotFound } from './provider-not-found'
import { ReviewCard } from './review-card'
import { ReviewsSummary } from './reviews-summary'
import { type ReviewsView, reviewSorts, usualView, visibleReviews } from './visible-reviews'

interface ProviderReviewsPageProps {
  providerId: string
  providerType: string
}

export function ProviderReviewsPage({ providerId, providerType }: ProviderReviewsPageProps) {
  const reviews = usePageData(providerReviewsQuery({ id: providerId, type: providerType }))
  // Not from the address: anybody could put any name over real reviews.
  const name = usePageData({ ...providerNameQuery(providerId), enabled: reviewedKind(providerType) !== 'PRODUCT' })
  if (isNotFound(reviews.error)) return <ProviderNotFound title="تقييمات المزود" />
  return (
    <AppScaffold title="تقييمات المزود" onRefresh={reviews.reload}>
      <PageState of={reviews} errorTitle="تعذر تحميل التقييمات" loading={<ReviewsLoading />}>
        {bundle => (
          <div className="grid grid-cols-1 gap-4">
            <ReviewsSummary name={name.data ?? ''} type={providerType} bundle={bundle} />
            <Reviews bundle={bundle} />
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

function Reviews({ bundle }: { bundle: ProviderReviewsBundle }) {
  const [view, setView] = useState(usualView)
  const visible = visibleReviews(bundle.reviews, view)
  const change = (changes: Partial<ReviewsView>) => setView(now => ({ ...now, ...changes }))
  return (
    <>
      <ReviewControls view={view} count={visible.length} onChange={change} />
      {visible.length > 0 ? (
        <AppAnimatedListView items={visible} keyOf={review => review.id} height={180} columns="lg:grid-cols-2">
          {review => <ReviewCard key={review.id} review={review} />}
        </AppAnimatedListView>
      ) : bundle.reviews.length > 0 ? (
        <AppEmptyState
          icon={ReviewsIcon}
          title="لا توجد تقييمات مطابقة"
          message="غيّر عدد النجوم أو اعرض جميع التقييمات الموثقة وغير الموثقة."
          actionLabel="إلغاء الفلاتر"
          onAction={() => change({ ...usualView, sort: view.sort })}
        />
      ) : (
        <AppEmptyState
          icon={ReviewsIcon}
          title="لا توجد تقييمات حتى الآن"
          message="ستظهر هنا تقييمات العملاء بعد اكتمال طلباتهم."
        />
      )}
    </>
  )
}

interface ReviewControlsProps {
  view: ReviewsView
  count: number
  onChange: (changes: Partial<ReviewsView>) => void
}

function ReviewControls({ view, count, onChange }: ReviewControlsProps) {
  const isUsual = view.stars === 0 && !view.verifiedOnly && view.sort === 'newest'
  return (
    <AppCard className="grid grid-cols-1 gap-3">
      <div className="flex min-h-10 items-center justify-between gap-3">
        <h2 className="font-bold" aria-live="polite">
          {counted(count, 'تقييم ظاهر', 'تقييمات ظاهرة')}
        </h2>
        {!isUsual && (
          <AppButton small tone="ghost" icon={ResetIcon} label="إعادة الضبط" onPress={() => onChange(usualView)} />
        )}
      </div>
      <div className="flex flex-wrap gap-2">
        {[0, 5, 4, 3, 2, 1].map(stars => (
          <AppChip
            key={stars}
            label={stars ? `${stars} نجوم` : 'كل النجوم'}
            selected={stars === view.stars}
            onPress={() => onChange({ stars })}
          />
        ))}
        <AppChip
          icon={VerifiedIcon}
          label="شراء موثق فقط"
          selected={view.verifiedOnly}
          onPress={() => onChange({ verifiedOnly: !view.verifiedOnly })}
        />
      </div>
      <AppDropdown
        label="ترتيب التقييمات"
        icon={SortIcon}
        value={view.sort}
        choices={sortChoices}
        onChange={sort => sort && onChange({ sort })}
        className="sm:max-w-xs"
      />
    </AppCard>
  )
}

const sortChoices = Object.entries(reviewSorts).map(([value, { label }]) => ({
  value: value as ReviewsView['sort'],
  label,
}))

const ReviewsLoading = () => (
  <div className="grid grid-cols-1 gap-4">
    <AppSkeletonBox className="h-64 rounded-card" />
    <AppSkeletonBox className="h-48 rounded-card" />
    <AppCardSkeletonList count={3} />
  </div>
)

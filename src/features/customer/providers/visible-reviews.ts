import { counted } from '@/core/format/counted'
import { serverNow } from '@/core/time/server-now'
import { formatDate } from '@/core/time/time'
import { type ProviderReviewItem, writtenAt } from '@/data/providers/provider-reviews'

/** How the reviews can be ordered; among equals the newest comes first. */
export const reviewSorts = {
  newest: { label: 'الأحدث', measure: () => 0 },
  highest: { label: 'الأعلى تقييمًا', measure: (one: ProviderReviewItem) => one.rating },
  lowest: { label: 'الأقل تقييمًا', measure: (one: ProviderReviewItem) => -one.rating },
  helpful: { label: 'الأكثر فائدة', measure: (one: ProviderReviewItem) => one.helpfulCount },
}

export interface ReviewsView {
  /** Only reviews with so many; 0 shows all. */
  stars: number
  verifiedOnly: boolean
  sort: keyof typeof reviewSorts
}

export const usualView: ReviewsView = { stars: 0, verifiedOnly: false, sort: 'newest' }

export function visibleReviews(reviews: readonly ProviderReviewItem[], { stars, verifiedOnly, sort }: ReviewsView) {
  const { measure } = reviewSorts[sort]
  return reviews
    .filter(one => (!stars || one.rating === stars) && (!verifiedOnly || one.verifiedPurchase))
    .sort((one, other) => measure(other) - measure(one) || writtenAt(other) - writtenAt(one))
}

export function reviewAge(time: Date | null, now = serverNow()) {
  if (!time) return 'تاريخ غير محدد'
  const minutes = Math.floor((now.getTime() - time.getTime()) / 60_000)
  if (minutes < 1) return 'الآن'
  if (minutes < 60) return `منذ ${counted(minutes, 'دقيقة', 'دقائق')}`
  if (minutes < 24 * 60) return `منذ ${counted(Math.floor(minutes / 60), 'ساعة', 'ساعات')}`
  const days = Math.floor(minutes / 60 / 24)
  return days < 30 ? `منذ ${counted(days, 'يوم', 'أيام')}` : formatDate(time, 'yyyy/MM/dd')
}

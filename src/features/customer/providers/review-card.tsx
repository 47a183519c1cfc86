import type { ProviderReviewItem } from '@/data/providers/provider-reviews'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardMeta, AppCardStatus } from '@/ui/cards/app-card-details'
import { AppStars } from '@/ui/fields/app-stars'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import HelpfulIcon from '~icons/material-symbols/thumb-up-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import { reviewAge } from './visible-reviews'

export function ReviewCard({ review }: { review: ProviderReviewItem }) {
  const { reviewerName, verifiedPurchase, rating, createdAt, comment, providerReply, helpfulCount } = review
  return (
    <AppCard className="grid grid-cols-1 content-start gap-3">
      <div className="flex items-center gap-3">
        <span
          aria-hidden
          className="grid size-11 shrink-0 place-items-center rounded-full bg-primary-soft text-lg font-bold text-primary-ink"
        >
          {Array.from(reviewerName.trim())[0] ?? 'ع'}
        </span>
        <div className="min-w-0 flex-1">
          <div className="flex items-center gap-2">
            <h3 className="truncate font-bold">{reviewerName}</h3>
            {verifiedPurchase && <AppCardStatus icon={VerifiedIcon} tone="success" label="شراء موثق" />}
          </div>
          <div className="flex flex-wrap items-center gap-x-2 text-sm text-muted">
            <AppStars value={rating} className="text-[0.95rem]" />
            {reviewAge(createdAt)}
          </div>
        </div>
      </div>
      {comment && <p className="whitespace-pre-line [overflow-wrap:anywhere]">{comment}</p>}
      {providerReply && (
        <div className="rounded-field bg-primary-soft/60 p-3">
          <AppCardMeta icon={StoreIcon} text="رد المزود" colour="font-bold text-primary-ink" />
          <p className="whitespace-pre-line [overflow-wrap:anywhere]">{providerReply}</p>
        </div>
      )}
      {helpfulCount > 0 && <AppCardMeta icon={HelpfulIcon} text={`${helpfulCount} وجدوا التقييم مفيدًا`} />}
    </AppCard>
  )
}

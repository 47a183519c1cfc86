import type { ReviewModel } from '@/data/support/support-models'
import { reviewsQuery } from '@/data/support/support-queries'
import { supportRepository } from '@/data/support/support-repository'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { ask } from '@/ui/dialogs/ask'
import { NewReviewDialog } from './new-review-dialog'
import { ReviewList } from './support-lists'

const forDesk = { title: 'مراجعة التقييمات والسمعة', subtitle: 'إخفاء أو استعادة التقييمات المخالفة مع سجل تدقيق.' }
const forCustomer = {
  title: 'تقييمات موثقة فقط',
  subtitle: 'لا يمكن إنشاء تقييم إلا بعد طلب مكتمل أو خدمة مكتملة.',
  // From an order's page, nobody has to type the numbers that the form below asks for.
  actionLabel: 'قيّم من طلباتي',
  actionHref: '/marketplace/my-orders',
  secondaryLabel: 'تقييم برقم الطلب',
  onSecondary: () => ask(NewReviewDialog, {}),
} as const

export function ReviewsPage({ manageMode = false }) {
  const reviews = usePageData(reviewsQuery(manageMode))
  const moderate = useAction((_key: string, review: ReviewModel, action: 'HIDDEN' | 'RESTORED') =>
    supportRepository.moderateReview(review, action),
  )

  function moderation(review: ReviewModel) {
    const status = review.status.toUpperCase()
    const busy = moderate.busyWith(review.key)
    const press = (action: 'HIDDEN' | 'RESTORED') => () => moderate.run(review.key, review, action)
    return [
      status !== 'HIDDEN' && { label: 'إخفاء', busy, onPress: press('HIDDEN') },
      !['PUBLISHED', 'APPROVED'].includes(status) && { label: 'استعادة', busy, onPress: press('RESTORED') },
    ]
  }

  return (
    <AppScaffold title={manageMode ? 'إدارة السمعة والتقييمات' : 'تقييماتي'} onRefresh={reviews.reload}>
      <AppCommerceHero {...(manageMode ? forDesk : forCustomer)} className="mb-3" />
      <PageState of={reviews}>
        {rows => <ReviewList rows={rows} empty="لا توجد تقييمات." actions={manageMode ? moderation : undefined} />}
      </PageState>
    </AppScaffold>
  )
}

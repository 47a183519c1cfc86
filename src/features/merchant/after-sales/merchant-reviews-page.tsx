import { merchantReviewsQuery } from '@/data/merchant/after-sales/merchant-after-sales-queries'
import { merchantAfterSalesRepository } from '@/data/merchant/after-sales/merchant-after-sales-repository'
import { averageRating, type MerchantReview } from '@/data/merchant/after-sales/merchant-reviews'
import { AttachedFiles } from '@/shell/files/attached-files'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay } from '@/shell/rights/use-rights'
import { askReason } from '@/shell/saving/ask-reason'
import { AppCard } from '@/ui/cards/app-card'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppStars } from '@/ui/fields/app-stars'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import { isolate } from '@/ui/text/isolate'
import ReviewsIcon from '~icons/material-symbols/reviews-outline-rounded'
import StarIcon from '~icons/material-symbols/star-rounded'

export function MerchantReviewsPage() {
  const reviews = usePageData(merchantReviewsQuery())
  return (
    <DashboardShell
      sections
      title="تقييمات العملاء"
      subtitle="قراءة تقييمات المتجر والمنتجات والرد عليها من حساب التاجر بشكل موثق."
      onRefresh={reviews.reload}
    >
      <PageState of={reviews} errorTitle="تعذر تحميل التقييمات">
        {({ merchant, products }) => {
          const all = [...merchant, ...products]
          if (!all.length)
            return (
              <AppEmptyState
                icon={ReviewsIcon}
                title="لا توجد تقييمات بعد"
                message="تقييمات العملاء على المتجر والمنتجات ستظهر هنا بعد اكتمال الطلبات."
              />
            )
          return (
            <>
              <EnterpriseResponsiveGrid>
                <DashboardMetricCard icon={StarIcon} tone="warning" label="متوسط التقييم" value={averageRating(all)} />
                <DashboardMetricCard icon={ReviewsIcon} label="عدد التقييمات" value={all.length} />
              </EnterpriseResponsiveGrid>
              <ReviewSection title="تقييمات المتجر" reviews={merchant} />
              <ReviewSection title="تقييمات المنتجات" reviews={products} />
            </>
          )
        }}
      </PageState>
    </DashboardShell>
  )
}

function ReviewSection({ title, reviews }: { title: string; reviews: readonly MerchantReview[] }) {
  const mayReply = useMay('merchant.orders.manage', 'merchant.products.manage')
  if (!reviews.length) return null
  return (
    <div>
      <SectionTitle title={title} />
      <AppList
        label={title}
        rows={reviews}
        keyOf={review => review.id || `at-${reviews.indexOf(review)}`}
        cardHeight={150}
        card={review => <ReviewCard review={review} mayReply={mayReply} />}
      />
    </div>
  )
}

const replyTo = (review: MerchantReview) =>
  askReason({
    title: 'رد التاجر',
    message: [review.customerName, review.comment].filter(Boolean).join(': '),
    label: 'اكتب رد واضح ومهني للعميل',
    text: review.reply,
    required: true,
    submitLabel: 'حفظ الرد',
    send: text => merchantAfterSalesRepository.replyToMerchantReview(review, text),
  })

function ReviewCard({ review, mayReply }: { review: MerchantReview; mayReply: boolean }) {
  const { id, productName, customerName, rating, comment, attachments, reply } = review
  return (
    <AppCard padding="px-4 py-3" className="flex flex-col gap-2">
      <div>
        <div className="flex items-start justify-between gap-3">
          <span className="min-w-0 font-bold">{isolate(productName || 'تقييم المتجر')}</span>
          <AppStars value={Math.floor(rating ?? 0)} />
        </div>
        <p className="text-sm text-muted">{isolate(customerName)}</p>
      </div>
      {comment && <p className="whitespace-pre-line">{isolate(comment)}</p>}
      <AttachedFiles names={attachments} />
      {reply && (
        <p className="rounded-field bg-sunken px-3 py-2 text-sm whitespace-pre-line">
          {isolate(`رد المتجر: ${reply}`)}
        </p>
      )}
      <AppActions
        className="mt-auto"
        actions={[
          mayReply && id !== '' && { label: reply ? 'تعديل الرد' : 'إضافة رد', onPress: () => replyTo(review) },
        ]}
      />
    </AppCard>
  )
}

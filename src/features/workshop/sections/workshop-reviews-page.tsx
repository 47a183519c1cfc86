import { formatDay } from '@/core/time/dates'
import { workshopExtendedRepository as repository } from '@/data/workshop/sections/extended-repository'
import type { WorkshopReview } from '@/data/workshop/sections/section-records'
import { workshopReviewsQuery } from '@/data/workshop/sections/sections-queries'
import { FileCard } from '@/shell/files/file-card'
import { useFilters } from '@/shell/lists/use-filters'
import { usePageData } from '@/shell/page/use-page-data'
import { askReason } from '@/shell/saving/ask-reason'
import { useAction } from '@/shell/saving/use-action'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList } from '@/ui/cards/app-card-details'
import { confirm } from '@/ui/dialogs/confirm'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppStars } from '@/ui/fields/app-stars'
import { AppActions } from '@/ui/lists/app-actions'
import { AppList } from '@/ui/lists/app-list'
import { isolate } from '@/ui/text/isolate'
import ReviewsIcon from '~icons/material-symbols/reviews-outline-rounded'
import { BranchFilter, FilterRow } from './section-filters'
import { SectionPage } from './section-page'
import { useAttachmentDownload } from './use-attachment-download'
import { useOrderLink } from './use-order-link'

const ratings = [
  { value: '', label: 'كل التقييمات' },
  { value: '5', label: '5 نجوم' },
  { value: '4', label: '4 نجوم' },
  { value: '3', label: '3 نجوم' },
  { value: '2', label: 'نجمتان' },
  { value: '1', label: 'نجمة واحدة' },
]

const replyStates = [
  { value: '', label: 'الكل' },
  { value: 'REPLIED', label: 'تم الرد' },
  { value: 'UNREPLIED', label: 'بانتظار الرد' },
]

const deleting = { title: 'حذف الرد', message: 'سيُحذف رد الورشة على هذا التقييم.', confirmLabel: 'حذف', danger: true }

export function WorkshopReviewsPage() {
  const filters = useFilters('workshop-reviews', { branchId: '', rating: '', replyState: '' })
  const { replyState, ...asked } = filters.values
  const page = usePageData(workshopReviewsQuery(asked))
  return (
    <SectionPage
      title="تقييمات الورشة"
      subtitle="تقييمات العملاء والردود الرسمية للورشة"
      icon={ReviewsIcon}
      of={page}
      filters={
        <FilterRow filters={filters}>
          <AppDropdown label="التقييم" choices={ratings} {...filters.field('rating')} />
          <AppDropdown label="حالة الرد" choices={replyStates} {...filters.field('replyState')} />
          <BranchFilter {...filters.field('branchId')} />
        </FilterRow>
      }
    >
      {(reviews, empty) => (
        <AppList
          label="التقييمات"
          rows={replyState ? reviews.filter(({ reply }) => (reply !== null) === (replyState === 'REPLIED')) : reviews}
          keyOf={review => review.id}
          card={review => <ReviewCard review={review} />}
          empty={empty}
        />
      )}
    </SectionPage>
  )
}

function ReviewCard({ review }: { review: WorkshopReview }) {
  const { reviewer, reply } = review
  const href = useOrderLink()(review.orderId)
  const download = useAttachmentDownload('تعذر تنزيل مرفق التقييم: ')
  const deleteReply = useAction(() => repository.deleteReviewReply(review.id, review.reply))
  const writeReply = () =>
    askReason({
      title: 'الرد على التقييم',
      message: [reviewer, review.text].filter(Boolean).join(': '),
      label: 'اكتب رد الورشة',
      text: reply ?? '',
      required: true,
      submitLabel: 'حفظ',
      send: text => repository.replyToReview(review.id, text, review.reply),
    })

  return (
    <AppCard label={reviewer} href={href} padding="px-4 py-3" className="flex flex-col gap-2">
      <div className="flex justify-between gap-3 font-bold">
        <span className="min-w-0">{isolate(reviewer)}</span>
        <AppStars value={Number(review.rating) || 0} />
      </div>
      <p className="line-clamp-5">{isolate(review.text)}</p>
      <AppCardStatusList
        items={[review.service, review.branch, formatDay(review.createdAt)].filter(Boolean).map(label => ({ label }))}
      />
      {review.files.map(file => (
        <FileCard key={file.id || file.url} file={file} onOpen={() => download(file)} />
      ))}
      {reply !== null && (
        <p className="rounded-field bg-sunken px-3 py-2 text-sm">{isolate(`رد الورشة: ${reply || '—'}`)}</p>
      )}
      <AppActions
        className="mt-auto flex-wrap"
        actions={[
          { label: reply === null ? 'إضافة رد' : 'تعديل الرد', onPress: writeReply },
          reply !== null && {
            label: 'حذف الرد',
            danger: true,
            onPress: async () => (await confirm(deleting)) && deleteReply.run(),
            busy: deleteReply.busy,
          },
          href && { label: 'أمر الصيانة', href },
        ]}
      />
    </AppCard>
  )
}

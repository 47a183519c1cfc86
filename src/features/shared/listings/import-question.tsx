import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { importReviewQuery } from '@/data/product-imports/import-queries'
import { type ImportReview, priceIn, type ReviewedRow } from '@/data/product-imports/import-review'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useOpens } from '@/shell/rights/use-rights'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppAnimatedListView } from '@/ui/layout/app-animated-list-view'
import { isolate } from '@/ui/text/isolate'

const money = (price: number) => formatMoney(price, 'ريال', { decimals: 2, grouped: true })

/** As it will be stored; what is no number stands as it is in the file. */
export function priceText(row: ReviewedRow) {
  const price = priceIn(row)
  return price === null ? row.price : money(price)
}

export const doubtOf = (row: ReviewedRow) =>
  (row.isThere && 'موجود في هذا الفرع') ||
  (row.isShortened && `رقم القطعة ناقص: ${row.partNumber}`) ||
  (row.isRepeated && 'مكرر في الملف') ||
  (row.isCheap && `هل تقصد ${money((priceIn(row) ?? 0) * 1000)}؟`) ||
  ''

/** Whether a file's products go on sale at once is for the server to say. */
export const draftsWait = 'ما كان منها مسودة لا يراه العملاء حتى تنشره من صفحة المنتجات.'

const products = (rows: readonly ReviewedRow[]) => counted(rows.length, 'منتج', 'منتجات')

function ImportQuestion({ jobId, answer }: { jobId: string } & Asked<true>) {
  const review = usePageData(importReviewQuery(jobId))
  const hasTwins = review.data?.rows.some(row => row.isThere)
  return (
    <AppDialog
      kind="sheet"
      title="تأكيد الاستيراد"
      onDismiss={() => answer()}
      actions={
        <>
          <AppButton
            label={hasTwins ? 'استيراد الكل مع التكرار' : 'استيراد'}
            tone={hasTwins ? 'danger' : 'primary'}
            outlined={hasTwins}
            disabled={!review.data}
            onPress={() => answer(true)}
          />
          <AppButton label="إلغاء" outlined={!hasTwins} onPress={() => answer()} />
        </>
      }
    >
      <PageState of={review} errorTitle="تعذر تحميل صفوف الملف">
        {data => <Rows {...data} rows={data.rows.filter(row => row.isValid)} />}
      </PageState>
    </AppDialog>
  )
}

function Rows({ job, branchName, knowsBranch, rows }: ImportReview) {
  const opens = useOpens()
  const twins = rows.filter(row => row.isThere)
  const cheap = rows.filter(row => row.isCheap)
  const shortened = rows.filter(row => row.isShortened)
  const doubtful = rows.filter(doubtOf)
  return (
    <div className="grid grid-cols-1 gap-3">
      <div>
        <p className="font-bold">{isolate(`إلى ${branchName}: ${products(rows)}`)}</p>
        {job.fileName && (
          <p className="text-sm text-muted">
            الملف: <bdi>{job.fileName}</bdi>
          </p>
        )}
        {opens('/merchant/listings') && <p className="text-sm text-muted">{draftsWait}</p>}
      </div>
      {!knowsBranch && (
        <AppNotice tone="warning">
          تعذر التأكد مما هو موجود في الفرع من قبل. إن سبق أن استوردت هذا الملف فلا تُعده.
        </AppNotice>
      )}
      {twins.length > 0 && (
        <AppNotice tone="danger">
          {`موجود في هذا الفرع من قبل: ${products(twins)}. احذف صفوف المكرر من الملف وارفعه من جديد، ليُضاف الباقي وحده.`}
        </AppNotice>
      )}
      {shortened.length > 0 && (
        <AppNotice tone="warning">
          {`اختصر Excel رقم القطعة، فضاع باقيه: ${products(shortened)}. اجعل العمود نصًا، واكتب الأرقام كاملة، وارفع الملف من جديد.`}
        </AppNotice>
      )}
      {cheap.length > 0 && (
        <AppNotice tone="warning">
          {`بأقل من 1,000 ريال: ${products(cheap)}. إن كان السعر بالآلاف فاكتبه في الملف بلا نقطة وارفعه من جديد.`}
        </AppNotice>
      )}
      <AppAnimatedListView
        items={[...doubtful, ...rows.filter(row => !doubtOf(row))]}
        keyOf={row => row.rowNumber || `at ${rows.indexOf(row)}`}
        height={56}
      >
        {row => (
          <div key={row.rowNumber} className="flex items-start justify-between gap-3 border-t border-line pt-2">
            <div className="min-w-0">
              <p className="font-bold">{isolate(row.productName)}</p>
              <p className="text-sm text-muted">{isolate(`الصف ${row.rowNumber} • الكمية ${row.quantity}`)}</p>
              {doubtOf(row) && <p className="text-sm text-danger">{isolate(doubtOf(row))}</p>}
            </div>
            <bdi className="shrink-0 font-bold">{priceText(row)}</bdi>
          </div>
        )}
      </AppAnimatedListView>
    </div>
  )
}

/** Where the file's products go, at which prices, and which are there already. True when the person wants them so. */
export const askImport = async (jobId: string) =>
  (await ask<{ jobId: string }, true>(ImportQuestion, { jobId })) === true

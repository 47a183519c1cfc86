import type { SecureUploadedFile } from '@/core/files/secure-files'
import { nothingLeft } from '@/core/http/body'
import { go } from '@/core/routes/go'
import { personalDraft } from '@/data/auth/personal-draft'
import { productReviews, type ReviewOptions } from '@/data/orders/order-review'
import { reviewOptionsQuery } from '@/data/orders/orders-queries'
import { ordersRepository } from '@/data/orders/orders-repository'
import { AttachmentsField } from '@/shell/files/attachments-field'
import { useAttachments } from '@/shell/files/use-attachments'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppStarsField } from '@/ui/fields/app-stars'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppCheckRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import AddPhotoIcon from '~icons/material-symbols/add-photo-alternate-outline-rounded'
import PartIcon from '~icons/material-symbols/build-outline-rounded'
import LockClockIcon from '~icons/material-symbols/lock-clock-outline-rounded'
import StarsIcon from '~icons/material-symbols/stars-outline-rounded'
import { orderRoutes } from './order-routes'

export function CustomerOrderReviewPage({ orderId }: { orderId: string }) {
  const options = usePageData(reviewOptionsQuery(orderId))
  return (
    <AppScaffold title="تقييم الطلب">
      <PageState of={options} errorTitle="تعذر تجهيز التقييم">
        {loaded =>
          loaded.canReview ? (
            <ReviewForm orderId={orderId} options={loaded} />
          ) : (
            <AppEmptyState
              icon={LockClockIcon}
              title="التقييم غير متاح الآن"
              message={loaded.reason || 'يمكن تقييم الطلب بعد اكتماله فقط، ولا يمكن تكرار التقييم لنفس الطلب.'}
              actionLabel="تفاصيل الطلب"
              actionHref={orderRoutes.detail(orderId)}
            />
          )
        }
      </PageState>
    </AppScaffold>
  )
}

const questions = [
  { name: 'merchant', title: 'تقييم المتجر', subtitle: 'التعامل، الالتزام، وضوح المعلومات' },
  { name: 'product', title: 'جودة القطع', subtitle: 'جودة القطع ومطابقتها للوصف' },
  { name: 'delivery', title: 'التوصيل أو الاستلام', subtitle: 'سرعة التسليم وسلامة التغليف' },
  { name: 'service', title: 'الخدمة العامة', subtitle: 'سهولة الطلب والمتابعة والدعم' },
] as const

const blank = {
  merchant: 5,
  product: 5,
  delivery: 5,
  service: 5,
  comment: '',
  photos: [] as readonly SecureUploadedFile[],
  confirmed: false,
}

function ReviewForm({ orderId, options }: { orderId: string; options: ReviewOptions }) {
  const form = useFields(blank, undefined, { draft: personalDraft(`brintova.order-review.${orderId}`) })
  const { comment, confirmed, ...ratings } = form.values
  const images = useAttachments(
    {
      purpose: 'REVIEW_ATTACHMENT',
      resourceType: 'REVIEW_DRAFT',
      resourceId: orderId,
      imagesOnly: true,
      failed: 'تعذر رفع الصورة بأمان: ',
    },
    4,
    form.field('photos'),
  )
  const save = useSave(
    form,
    ({ merchant, product, delivery, service, comment, photos, confirmed: _, ...rest }) =>
      ordersRepository.submitOrderReview(orderId, {
        ...nothingLeft(rest),
        merchantRating: merchant,
        productRating: product,
        deliveryRating: delivery,
        serviceRating: service,
        comment,
        productReviews: productReviews(options.items, product, comment),
        attachments: photos.map(photo => photo.id),
      }),
    {
      done: 'تم إرسال التقييم بنجاح',
      lookIn: 'قائمة تقييماتك',
      onDone: () => go(orderRoutes.detail(orderId), { replace: true }),
    },
  )
  const summary = [
    `تقييم طلب ${options.orderNumber}`,
    `المتجر: ${ratings.merchant}/5`,
    `القطع: ${ratings.product}/5`,
    `التوصيل: ${ratings.delivery}/5`,
    `الخدمة: ${ratings.service}/5`,
    comment.trim(),
  ]

  return (
    <div className="mx-auto grid max-w-3xl grid-cols-1 gap-4">
      <AppCommerceHero
        icon={StarsIcon}
        eyebrow={options.orderNumber}
        title="شارك تجربتك"
        subtitle="تقييمك يساعد العملاء الآخرين ويحسن جودة المتاجر داخل برنتوفا."
      />
      <SaveForm of={save}>
        <AppCard padding="px-4" className="grid grid-cols-1 divide-y divide-line sm:grid-cols-2 sm:divide-y-0">
          {questions.map(({ name, title, subtitle }) => (
            <div key={name} className="py-4">
              <h3 className="font-bold">{title}</h3>
              <p className="text-sm text-muted">{subtitle}</p>
              <div className="-ms-1.5 mt-1">
                <AppStarsField label={title} {...form.field(name)} />
              </div>
            </div>
          ))}
        </AppCard>
        <AppPanel title="القطع المشمولة بالتقييم">
          {options.items.map((item, index) => (
            <AppTile
              // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no state
              key={index}
              icon={PartIcon}
              title={item.title}
              text={`الكمية: ${item.quantity}`}
            />
          ))}
          {!options.items.length && <p className="text-muted">لا توجد بنود ظاهرة لهذا الطلب.</p>}
        </AppPanel>
        <AppPanel title="تعليقك">
          <div className="mt-2 grid gap-4">
            <AppTextField
              label="اكتب تجربتك باختصار"
              hint="مثال: القطعة وصلت بسرعة وكانت مطابقة للوصف..."
              lines={4}
              {...form.field('comment')}
            />
            <AttachmentsField of={images} label="إضافة صورة للتقييم" icon={AddPhotoIcon} />
          </div>
        </AppPanel>
        <AppCard padding="px-4 py-1">
          <AppCheckRow label="أؤكد أن التقييم مبني على تجربتي الحقيقية مع هذا الطلب" {...form.toggle('confirmed')} />
        </AppCard>
      </SaveForm>
      <AppButton
        label={save.busy ? 'جارٍ الحفظ...' : 'إرسال التقييم'}
        // A picture that is still on its way would be left out.
        onPress={confirmed && !images.busy && !save.busy ? save.submit : undefined}
      />
      <AppCopyButton named outlined text={summary.join('\n')} label="نسخ ملخص التقييم" done="تم نسخ ملخص التقييم" />
    </div>
  )
}

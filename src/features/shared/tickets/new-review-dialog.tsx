import { parseTypedNumber } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { choicesOf } from '@/core/texts/labels'
import { personalDraft } from '@/data/auth/personal-draft'
import { reviewTargets } from '@/data/support/support-labels'
import { supportRepository as repository } from '@/data/support/support-repository'
import { FormDialog } from '@/shell/saving/form-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { number, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'

const blank = { target: 'MERCHANT', product: '', organization: '', order: '', rating: '5', title: '', body: '' }
const targets = choicesOf(reviewTargets)
const ratings = ['1', '2', '3', '4', '5'].map(value => ({ value, label: value }))

const namesOrganization = (target: string) => target === 'MERCHANT' || target === 'WORKSHOP'
const identifier = number({ whole: true, above: 0 })

function send({ target, rating, title, body, product, organization, order, ...rest }: typeof blank) {
  const idIn = (text: string) => parseTypedNumber(text) ?? 0
  const verdict = { ...nothingLeft(rest), rating: Number(rating), title: title.trim(), body: body.trim() }
  const orderId = idIn(order)
  const organizationId = idIn(organization)
  if (target === 'PRODUCT') return repository.createProductReview({ productId: idIn(product), orderId, ...verdict })
  if (target === 'MERCHANT') return repository.createMerchantReview({ organizationId, orderId, ...verdict })
  if (target === 'WORKSHOP')
    return repository.createWorkshopReview({ organizationId, serviceOrderId: orderId, ...verdict })
  return repository.createServiceReview({ serviceOrderId: orderId, ...verdict })
}

export function NewReviewDialog({ answer }: Asked<true>) {
  const form = useFields(
    blank,
    {
      product: (text, { target }) => target === 'PRODUCT' && identifier(text, null),
      organization: (text, { target }) => namesOrganization(target) && identifier(text, null),
      order: identifier,
      title: required(),
      body: required(),
    },
    { draft: personalDraft('brintova.new-review') },
  )
  const { target } = form.values
  const isRepair = target === 'WORKSHOP' || target === 'SERVICE'
  return (
    <FormDialog
      wide
      title="تقييم موثق"
      form={form}
      send={send}
      submitLabel="حفظ تقييم موثق"
      done="تم حفظ التقييم بعد التحقق من الأهلية"
      lookIn="قائمة تقييماتك"
      answer={answer}
    >
      <AppDropdown label="نوع التقييم" choices={targets} {...form.choice('target')} />
      {target === 'PRODUCT' && <AppTextField label="رقم المنتج" keyboard="number" {...form.field('product')} />}
      {namesOrganization(target) && (
        <AppTextField label="رقم المؤسسة" keyboard="number" {...form.field('organization')} />
      )}
      <AppTextField
        label={isRepair ? 'رقم أمر الخدمة المكتمل' : 'رقم الطلب المكتمل'}
        keyboard="number"
        {...form.field('order')}
      />
      <AppDropdown label="التقييم" choices={ratings} {...form.choice('rating')} />
      <AppTextField label="عنوان التقييم" className="col-span-full" {...form.field('title')} />
      <AppTextField label="تفاصيل التقييم" lines={3} className="col-span-full" {...form.field('body')} />
    </FormDialog>
  )
}

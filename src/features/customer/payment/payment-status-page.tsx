import { formatMoney } from '@/core/format/number'
import { nothingLeft } from '@/core/http/body'
import { imageSource } from '@/core/images/image-source'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { personalDraft } from '@/data/auth/personal-draft'
import { paymentSummaryQuery } from '@/data/cart/cart-queries'
import { awaitsTransfer, transferHold } from '@/data/cart/checkout/payment-hold'
import { paymentStatusLabel } from '@/data/cart/checkout/payment-labels'
import {
  customerPaymentsRepository,
  myPaymentsQuery,
  type PaymentTransactionModel,
} from '@/data/payments/customer-payments'
import { ReplacedAccount } from '@/features/shared/payments/replaced-account'
import { fileUrlOf } from '@/shell/files/file-card'
import { useUpload } from '@/shell/files/use-attachments'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { SaveForm, useSave } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTextField } from '@/ui/fields/app-text-field'
import { allOf, required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { isolate } from '@/ui/text/isolate'
import AttachIcon from '~icons/material-symbols/attach-file-rounded'
import { DestinationCard, HoldNotice, PerhapsPaid } from './payment-overview'
import { followOrder, usePayment, useReplacedAccount } from './use-payment'

export function PaymentStatusPage({ paymentId }: { paymentId: string }) {
  const payments = usePageData(myPaymentsQuery(), followOrder)
  return (
    <AppScaffold title="حالة الدفع" onRefresh={payments.reload}>
      <PageState of={payments}>
        {list => {
          const payment = list.find(one => one.id === paymentId)
          if (!payment) return <AppEmptyState title="لم يتم العثور على عملية الدفع." />
          return (
            <div className="mx-auto grid max-w-2xl grid-cols-1 gap-4">
              <AppCard className="grid gap-1">
                <h2 className="font-bold">المرجع: {isolate(payment.reference)}</h2>
                <p role="status">الحالة: {paymentStatusLabel(payment.status)}</p>
                <p>المبلغ: {isolate(formatMoney(payment.amount, payment.currency))}</p>
              </AppCard>
              {payment.acceptsProof && <WhereToPay orderId={payment.orderId} />}
              {payment.acceptsProof && <ProofForm key={paymentId} payment={payment} />}
            </div>
          )
        }}
      </PageState>
    </AppScaffold>
  )
}

/** The account for the transfer, or why there is none, where the server tells whose payment it is. */
function WhereToPay({ orderId }: Pick<PaymentTransactionModel, 'orderId'>) {
  const loaded = usePageData({ ...paymentSummaryQuery(orderId), enabled: orderId !== '' }, followOrder)
  const { data: summary } = loaded
  const { mayBePaid } = usePayment(orderId, loaded.reload)
  const { replaced, seeNew } = useReplacedAccount(orderId, summary)
  const hold = summary && transferHold(summary)
  if (mayBePaid) return <PerhapsPaid of={loaded} />
  if (hold) return <HoldNotice hold={hold} />
  if (replaced) return <ReplacedAccount account={replaced} onNotPaid={seeNew} />
  return summary && awaitsTransfer(summary) ? <DestinationCard summary={summary} /> : null
}

/** The reviewer can open only what is kept on our own server. */
const isStoredFile = (link: string) => 'protectedPath' in (imageSource(link) ?? {})

function ProofForm({ payment }: { payment: PaymentTransactionModel }) {
  const form = useFields(
    { link: '', reference: '' },
    {
      link: allOf<string, unknown>(
        required('أرفق سند الدفع'),
        link => !isStoredFile(link) && 'اختر ملف السند من جهازك، فالمراجع لا يفتح رابطًا من خارج برنتوفا',
      ),
    },
    { draft: personalDraft(`brintova.payment-proof.${payment.id}`) },
  )
  const upload = useUpload()
  const save = useSave(
    form,
    ({ link, reference, ...rest }) =>
      customerPaymentsRepository.uploadPaymentProof(payment.id, {
        ...nothingLeft(rest),
        fileUrl: link,
        referenceNumber: normalizeDigits(reference),
      }),
    { done: 'تم رفع الإثبات للمراجعة', lookIn: 'حالة الدفع' },
  )

  async function attach() {
    const file = await upload.pick({ purpose: 'PAYMENT_RECEIPT', resourceType: 'PAYMENT_PROOF_DRAFT' })
    if (file) form.field('link').onChange(fileUrlOf({ id: file.id }))
  }

  return (
    <form
      noValidate
      className="grid grid-cols-1 gap-3"
      onSubmit={event => {
        event.preventDefault()
        save.submit()
      }}
    >
      <SaveForm of={save}>
        <AppButton tone="outline" icon={AttachIcon} label="اختيار ملف السند" busy={upload.busy} onPress={attach} />
        <AppTextField label="رابط صورة/ملف إثبات التحويل" keyboard="url" {...form.field('link')} />
        <AppTextField label="رقم مرجع العملية" keyboard="reference" {...form.field('reference')} />
      </SaveForm>
      <AppButton
        type="submit"
        label={save.busy ? 'جاري الرفع...' : 'رفع الإثبات'}
        busy={save.busy}
        disabled={upload.busy}
      />
    </form>
  )
}

import { formatMoney } from '@/core/format/number'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { paymentStatusLabel } from '@/data/cart/checkout/payment-labels'
import { customerPaymentsRepository, myPaymentsQuery } from '@/data/finance/customer-payments'
import { fileUrlOf } from '@/shell/files/file-card'
import { useUpload } from '@/shell/files/use-attachments'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { useAction } from '@/shell/saving/use-action'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { isolate } from '@/ui/text/isolate'
import AttachIcon from '~icons/material-symbols/attach-file-rounded'

export function PaymentStatusPage({ paymentId }: { paymentId: string }) {
  const payments = usePageData(myPaymentsQuery(), { on: ['payment.'], onResume: true })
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
              {payment.acceptsProof && <ProofForm key={paymentId} paymentId={paymentId} />}
            </div>
          )
        }}
      </PageState>
    </AppScaffold>
  )
}

function ProofForm({ paymentId }: { paymentId: string }) {
  const form = useFields({ link: '', reference: '' }, { link: required('أرفق سند الدفع') })
  const upload = useUpload()
  const send = useAction(
    ({ link, reference }: typeof form.values) =>
      customerPaymentsRepository.uploadPaymentProof(paymentId, link.trim(), normalizeDigits(reference).trim()),
    { done: 'تم رفع الإثبات للمراجعة' },
  )

  // The reviewer can open only what is kept on our own server.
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
        if (form.check()) send.run(form.values)
      }}
    >
      <AppButton tone="outline" icon={AttachIcon} label="اختيار ملف السند" busy={upload.busy} onPress={attach} />
      <AppTextField label="رابط صورة/ملف إثبات التحويل" keyboard="url" {...form.field('link')} />
      <AppTextField label="رقم مرجع العملية" keyboard="reference" {...form.field('reference')} />
      <AppButton
        type="submit"
        label={send.busy ? 'جاري الرفع...' : 'رفع الإثبات'}
        busy={send.busy}
        disabled={upload.busy}
      />
    </form>
  )
}

import { useEffect, useLayoutEffect, useState } from 'react'
import { formatMoney, formatNumber } from '@/core/format/number'
import { filled } from '@/core/http/body'
import { useAuth } from '@/data/auth/auth-controller'
import { draftFile } from '@/data/auth/draft-file'
import { personalDraft } from '@/data/auth/personal-draft'
import type { Transfer } from '@/data/cart/checkout/order-placement'
import type { CustomerPaymentSummary } from '@/data/cart/checkout/payment-models'
import { amountCharacters, knownFields, type ProofFields, proofProblems } from '@/data/cart/checkout/proof-form'
import { customerProfileQuery } from '@/data/profile/profile-queries'
import type { PickedFile } from '@/platform/pick-files'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { showSnack } from '@/ui/feedback/snack'
import { AppFileField } from '@/ui/fields/app-file-field'
import { AppTextField } from '@/ui/fields/app-text-field'
import { focusFirstError } from '@/ui/fields/use-fields'
import TicketIcon from '~icons/material-symbols/confirmation-number-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import PhoneIcon from '~icons/material-symbols/phone-iphone-outline'
import { isReceipt } from '../checkout/flow/receipt'
import { type Payment, useOwedTransfer } from './use-payment'

interface ProofCardProps {
  orderId: string
  summary: CustomerPaymentSummary
  payment: Payment
  /** An account that its store has replaced since. Whoever checks the receipt reads it in the note. */
  paidTo: string
}

export function ProofCard({ orderId, summary, payment: { proof, busy }, paidTo }: ProofCardProps) {
  useState(() => dropArrived(orderId, summary))
  const transfer = useOwedTransfer(orderId, summary)
  const form = useProofFields(orderId, summary, transfer, paidTo)
  const [file, setFile] = useReceipt(orderId)
  const [tried, setTried] = useState(false)
  const [isSending, setSending] = useState(false)
  const problems = proofProblems(form.values)
  const currency = summary.currency.trim().toUpperCase() || 'YER'
  const field = (name: keyof ProofFields) => ({
    name,
    value: form.values[name],
    onChange: proof.busy ? undefined : (value: string) => form.set({ [name]: value }),
    error: (tried && name in problems && problems[name as keyof typeof problems]) || undefined,
  })

  const submit = async () => {
    setTried(true)
    if (!file || Object.values(problems).some(Boolean)) return focusFirstError()
    setSending(true)
    const draft = receiptOf(orderId)
    draft.keep({ ...draft.read(), sentAfter: summary.proofs.length })
    const isSent = await proof.run(form.values, currency, file)
    setSending(false)
    if (!isSent) return
    form.startAnew()
    setFile(null)
    setTried(false)
  }

  const pick = (picked: PickedFile | null) => {
    if (picked && !picked.bytes.length) showSnack('تعذر اختيار سند الدفع: الملف المختار فارغ', { tone: 'danger' })
    else if (picked && !isReceipt(picked))
      showSnack('تعذر اختيار السند. اختر صورة واضحة أو ملف PDF صالحًا.', { tone: 'danger' })
    else setFile(picked)
  }

  // Another tab, or whoever reviews the payment, may be faster than the typing.
  if (!summary.canUploadProof && !isSending) {
    return (
      (file || form.isBegun) && (
        <div ref={bringIntoSight}>
          <AppNotice live tone="warning">
            لا يحتاج هذا الطلب إلى سند دفع الآن. تجد حالة الدفع أعلى هذه الصفحة.
          </AppNotice>
        </div>
      )
    )
  }
  return (
    <AppPanel title="رفع سند التحويل">
      <form
        noValidate
        className="mt-2 grid grid-cols-1 gap-4"
        onSubmit={event => {
          event.preventDefault()
          void submit()
        }}
      >
        <AppNotice tone="warning">
          يجب أن يطابق المبلغ والعملة بيانات الطلب.
          {/* Of a refused receipt the transfer still counts. */}
          {!summary.isFailed && ' لا يمكن استخدام السند نفسه أو رقم العملية نفسه أكثر من مرة.'}
        </AppNotice>
        <AppTextField
          {...field('reference')}
          label="رقم مرجع العملية *"
          keyboard="reference"
          help="اكتبه كما يظهر في تطبيق البنك أو المحفظة"
          icon={TicketIcon}
        />
        <AppTextField
          {...field('senderName')}
          label="اسم المرسل *"
          help="كُتب من حسابك، ويمكنك تعديله"
          icon={PersonIcon}
        />
        <AppTextField
          {...field('senderIdentifier')}
          label="رقم هاتف المرسل / الحساب"
          help="كُتب من حسابك، ويمكنك تعديله"
          keyboard="phone"
          icon={PhoneIcon}
        />
        <AppTextField
          {...field('amount')}
          label="المبلغ المحوّل *"
          help={`المطلوب: ${formatMoney(summary.amount, summary.currency)}`}
          keyboard="decimal"
          allow={amountCharacters}
          icon={PaymentIcon}
          trailing={<span className="px-3 text-muted">{currency}</span>}
        />
        <AppFileField
          label="اختيار صورة السند أو PDF *"
          file={file}
          onChange={pick}
          images
          sources={{
            camera: 'التقاط صورة للسند',
            gallery: 'اختيار صورة من المعرض',
            files: 'اختيار صورة أو PDF من الملفات',
          }}
          imageLimits={{ maxWidth: 2400, quality: 90 }}
          extensions={['jpg', 'jpeg', 'png', 'webp', 'pdf']}
          error={tried && !file ? 'اختر صورة السند أو ملف PDF أولًا' : undefined}
          busy={proof.busy}
        />
        <AppTextField {...field('note')} label="ملاحظة اختيارية للمراجع المالي" lines={2} />
        <AppButton type="submit" label="رفع السند وإرساله للمراجعة" busy={proof.busy} disabled={busy && !proof.busy} />
      </form>
    </AppPanel>
  )
}

/** The page has moved by the length of the form. */
const bringIntoSight = (box: Element | null) => box?.scrollIntoView({ block: 'center' })

// Phones close the app to take the receipt's picture.
const fieldsOf = (orderId: string) => personalDraft<ProofFields>(`brintova.order-proof.${orderId}`)
/** `sentAfter` tells, once it was sent, how many proofs the server had before. */
const receiptOf = (orderId: string) =>
  personalDraft<{ id: string; sentAfter: number }>(`brintova.order-receipt.${orderId}`)

/** Whoever left while a proof was on its way has left what they typed for it. Should it be refused, the next one is another. */
function dropArrived(orderId: string, { proofs }: CustomerPaymentSummary) {
  const { sentAfter } = receiptOf(orderId).read()
  if (sentAfter === undefined || proofs.length <= sentAfter) return
  fieldsOf(orderId).keep({})
  receiptOf(orderId).keep({})
}

/** The chosen receipt, which outlives a look into the bank's app, or at the order, as the fields do. */
function useReceipt(orderId: string) {
  const draft = receiptOf(orderId)
  const [file, setFile] = useState<PickedFile | null>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: read once, when the page opens
  useEffect(() => {
    void draftFile.read(draft.read().id).then(kept => setFile(now => now ?? kept))
  }, [])
  const choose = (chosen: PickedFile | null) => {
    setFile(chosen)
    draft.keep({ id: draftFile.keep(chosen, draft.read().id) })
  }
  return [file, choose] as const
}

/** What was typed; of the rest, what the checkout, the account and the last proof tell. */
function useProofFields(orderId: string, summary: CustomerPaymentSummary, transfer: Transfer | null, paidTo: string) {
  const draft = fieldsOf(orderId)
  // A field that was emptied stays so until the page is left.
  const [typed, setTyped] = useState<Partial<ProofFields>>(() => filled(draft.read()))
  // biome-ignore lint/correctness/useExhaustiveDependencies: the draft is the order's
  useLayoutEffect(() => draft.keep(typed), [typed])
  const user = useAuth(state => state.user)
  const phone = useAuth(state => state.phone)
  const isKnown = Boolean(user?.displayName.trim() && (user.phone.trim() || phone))
  const { data: profile } = usePageData({ ...customerProfileQuery(), enabled: !isKnown })
  const people = [user, { displayName: '', phone }, profile]
  const values = {
    ...knownFields(summary, people),
    ...(transfer && { ...filled(transfer), amount: formatNumber(transfer.declaredAmount, { decimals: 2 }) }),
    ...(paidTo && { note: `حُوّل المبلغ إلى ${paidTo}` }),
    ...typed,
  }
  return {
    values,
    isBegun: Boolean(typed.reference?.trim() || typed.note?.trim()),
    // What the order comes to may change after the transfer; what was paid stays as it stood here then.
    set: (changes: Partial<ProofFields>) => setTyped(now => ({ amount: values.amount, ...now, ...changes })),
    /** For another transfer, or a better receipt of this one. */
    startAnew: () => setTyped(({ amount: _, ...now }) => ({ ...now, reference: '', note: '' })),
  }
}

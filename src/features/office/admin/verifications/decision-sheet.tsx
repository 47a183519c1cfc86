import { create } from 'zustand'
import { nothingLeft } from '@/core/http/body'
import { adminSubscriptionsRepository } from '@/data/admin/subscriptions/admin-subscriptions-repository'
import {
  adminVerificationsQuery,
  verificationDetailQuery,
  wantFullQueue,
} from '@/data/admin/verifications/admin-verifications-queries'
import {
  type Decision,
  adminVerificationsRepository as repository,
} from '@/data/admin/verifications/admin-verifications-repository'
import { recoverLatestSubscription } from '@/data/admin/verifications/subscription-search'
import type { SubscriptionEvidence } from '@/data/admin/verifications/verification-details'
import type { VerificationRequest } from '@/data/admin/verifications/verification-request'
import { useAuth } from '@/data/auth/auth-controller'
import { mayPayOut } from '@/data/finance/finance-rights'
import { planMoney } from '@/data/subscriptions/subscription-labels'
import { usePageData } from '@/shell/page/use-page-data'
import { FormDialog } from '@/shell/saving/form-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTextField } from '@/ui/fields/app-text-field'
import { required } from '@/ui/fields/checks'
import { AppSwitchRow } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import type { RowAction } from '@/ui/lists/app-actions'
import { useWide } from '@/ui/use-wide'
import { OngoingTrade } from '../ongoing-trade'
import { DocumentReader } from './documents'
import { statusLook, typeLabel } from './labels'
import { PlanPayment, paymentRefused } from './plan-payment'

interface Verdict {
  button: string
  title: string
  note: string
  danger?: boolean
  /** What was paid waits for the next decision, unless the office says that it never came. */
  keepsPayment?: boolean
  send: (request: VerificationRequest, decision: Decision) => Promise<unknown>
}

const approve: Verdict = {
  button: 'اعتماد الحساب والاشتراك',
  title: 'اعتماد الحساب والاشتراك',
  note: 'تم اعتماد حسابك.',
  send: (request, decision) => repository.approveVerification(request.id, decision, request),
}

/** What the applicant reads of an approval, which starts a plan only where one was asked for. */
const approvalNote = (hasPlan: boolean) =>
  hasPlan
    ? 'تم اعتماد حسابك وتفعيل باقتك. ابدأ العمل من لوحة التحكم.'
    : 'تم اعتماد حسابك. اختر باقة وأرفق سند الدفع لتبدأ العمل.'

const requireDocuments: Verdict = {
  button: 'مستندات',
  title: 'طلب مستندات إضافية',
  note: 'يرجى رفع مستندات أو بيانات إضافية لاستكمال المراجعة.',
  keepsPayment: true,
  send: (request, decision) => repository.requireDocuments(request.id, decision, request),
}

const reject: Verdict = {
  button: 'رفض',
  title: 'رفض الطلب',
  note: 'تم رفض طلب الاعتماد. يرجى مراجعة البيانات والمستندات.',
  danger: true,
  keepsPayment: true,
  send: (request, decision) => repository.rejectVerification(request.id, decision, request),
}

const suspend: Verdict = {
  button: 'تعليق',
  title: 'تعليق الحساب',
  note: 'تم تعليق الحساب مؤقتًا من الإدارة.',
  danger: true,
  send: (request, decision) => repository.suspendVerification(request.id, decision, request),
}

const channels = [
  { value: 'SMS', label: 'SMS' },
  { value: 'EMAIL', label: 'Email' },
  { value: 'BOTH', label: 'SMS + Email' },
]

/** The requests whose decision is on its way. It outlives a sheet that was closed meanwhile. */
const useDeciding = create<Record<string, boolean>>(() => ({}))

/** The decisions that a request is open to, as buttons. */
export function useDecisionActions(onDecided?: () => void) {
  const deciding = useDeciding()
  return (request: VerificationRequest): RowAction[] =>
    [
      ...(request.canReview ? [approve, requireDocuments, reject] : []),
      ...(request.status === 'APPROVED' ? [suspend] : []),
    ].map(verdict => ({
      label: verdict.button,
      danger: verdict.danger,
      busy: deciding[request.id],
      onPress: deciding[request.id]
        ? undefined
        : async () => (await ask(ReviewDecisionSheet, { request, verdict })) && onDecided?.(),
    }))
}

async function planOf(requestId: string) {
  const { subscription, raw } = await repository.verificationDetail(requestId)
  return subscription ?? recoverLatestSubscription(adminSubscriptionsRepository, raw)
}

/** What holds now: the plan may have been refused or sent meanwhile, and a renewal is decided on its own. */
async function approvalNews({ id, organizationType }: VerificationRequest, isReadBack: boolean) {
  if (organizationType === 'WAREHOUSE') return 'تم اعتماد الحساب.'
  const plan = await planOf(id).catch(() => undefined)
  if (plan?.isRunning) return `تم اعتماد الحساب والاشتراك المرتبط به${isReadBack ? '' : ' بنجاح'}.`
  if (plan === undefined) return 'تم اعتماد الحساب.'
  return plan?.startsWithAccount
    ? 'تم اعتماد الحساب. ما زال سند الاشتراك قيد المراجعة في «إدارة الاشتراكات».'
    : 'تم اعتماد الحساب دون باقة. على صاحبه أن يختار باقة.'
}

interface ReviewDecisionSheetProps extends Asked<true> {
  request: VerificationRequest
  verdict: Verdict
}

function ReviewDecisionSheet({ request, verdict, answer }: ReviewDecisionSheetProps) {
  const form = useFields({ notes: verdict.note, channel: 'BOTH', unpaid: '' }, { notes: required() })
  const isWide = useWide()
  const mayPay = useAuth(mayPayOut)
  const isSending = useDeciding()[request.id]
  const status = usePageData(adminVerificationsQuery()).data?.find(one => one.id === request.id)?.status
  const isOvertaken = !isSending && status !== undefined && status !== request.status

  async function send({ notes, channel, unpaid, ...rest }: typeof form.values) {
    useDeciding.setState({ [request.id]: true })
    try {
      if (unpaid) await adminSubscriptionsRepository.rejectSubscription(unpaid, 'لم يصل المبلغ.')
      const outcome = await verdict.send(request, { ...nothingLeft(rest), notes: notes.trim(), channel })
      return verdict === approve ? approvalNews(request, outcome === 'readBack') : 'تم حفظ قرار المراجعة بنجاح'
    } finally {
      wantFullQueue()
      useDeciding.setState({ [request.id]: false })
    }
  }

  return (
    <FormDialog
      wide={isWide}
      title={verdict.title}
      about={request.id}
      form={form}
      send={send}
      done={news => news}
      danger={verdict.danger}
      submitLabel="تأكيد القرار"
      lookIn="طلبات الاعتماد"
      disabled={isOvertaken}
      answer={answer}
    >
      <div className="grid grid-cols-1 content-start gap-4">
        <div>
          <p className="text-lg font-bold">{request.organizationName}</p>
          <p className="text-sm text-muted">{`${typeLabel(request.organizationType)} • ${request.applicant || '-'}`}</p>
        </div>
        {verdict === approve && request.organizationType !== 'WAREHOUSE' && (
          <PlanPayment requestId={request.id} onKnown={hasPlan => form.refill({ notes: approvalNote(hasPlan) })} />
        )}
        {verdict === suspend && (
          <OngoingTrade stores={[{ ids: [request.organizationId], type: request.organizationType }]} />
        )}
        {isOvertaken && (
          <AppNotice live tone="warning">
            {`سبقك زميل إلى هذا الطلب، وحالته الآن «${statusLook(status).label}». أغلق النافذة وراجعه من جديد.`}
          </AppNotice>
        )}
        <AppTextField
          label="ملاحظة الإدارة"
          hint="اكتب سبب القرار بشكل واضح للمستخدم"
          lines={4}
          {...form.field('notes')}
        />
        <AppDropdown label="وسيلة الإشعار" choices={channels} {...form.choice('channel')} />
        {verdict.keepsPayment && mayPay && <NeverPaid requestId={request.id} {...form.field('unpaid')} />}
      </div>
      {isWide && <DocumentReader requestId={request.id} />}
    </FormDialog>
  )
}

interface NeverPaidProps {
  requestId: string
  /** The subscription whose money never came, if that is so. */
  value: string
  onChange: (id: string) => void
}

/** What to look for in the account. */
const transferOf = ({ reference, senderName }: SubscriptionEvidence) =>
  reference && `حوالة ${reference}${senderName && ` من ${senderName}`}. `

/** Else the applicant reads that the payment is kept, and cannot send another receipt. */
function NeverPaid({ requestId, value, onChange }: NeverPaidProps) {
  const plan = usePageData(verificationDetailQuery(requestId)).data?.subscription
  if (plan?.isPaymentRefused) return <AppNotice live>{paymentRefused}</AppNotice>
  if (!plan?.id || !['PENDING_REVIEW', 'PENDING'].includes(plan.status)) return null
  return (
    <AppSwitchRow
      label={`لم يصل مبلغ الاشتراك (${planMoney(plan.currency, plan.amount)})`}
      help={`${transferOf(plan)}يُرفض سنده، ويمكن لصاحب الطلب إرسال سند جديد.`}
      checked={value !== ''}
      onChange={never => onChange(never ? plan.id : '')}
    />
  )
}

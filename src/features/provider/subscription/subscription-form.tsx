import { useState } from 'react'
import { attachmentTypeOf } from '@/core/files/attachment-types'
import { apiClient } from '@/core/http/api-client'
import { nothingLeft } from '@/core/http/body'
import { go } from '@/core/routes/go'
import { localStorageService } from '@/core/storage/local-storage-service'
import { authController } from '@/data/auth/auth-controller'
import { personalDraft } from '@/data/auth/personal-draft'
import { isUsable, type MerchantSubscriptionStatus } from '@/data/subscriptions/merchant-subscription-status'
import type { PaymentAccountModel } from '@/data/subscriptions/payment-account'
import {
  isStepDown,
  isUpgradeMode,
  lostFeatures,
  planToRepeat,
  selectablePlans,
  sendSubscription,
} from '@/data/subscriptions/subscription-application'
import { planMoney } from '@/data/subscriptions/subscription-labels'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import type { SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'
import { subscriptionPlansQuery } from '@/data/subscriptions/subscriptions-queries'
import { subscriptionsRepository } from '@/data/subscriptions/subscriptions-repository'
import { proofExtensions, proofProblem } from '@/data/subscriptions/transfer-proof'
import { ReplacedAccount } from '@/features/shared/payments/replaced-account'
import { toBase64 } from '@/platform/base64'
import type { PickedFile } from '@/platform/pick-files'
import { PageState } from '@/shell/page/page-state'
import { type PageData, usePageData } from '@/shell/page/use-page-data'
import { useAction } from '@/shell/saving/use-action'
import { SaveForm } from '@/shell/saving/use-save'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppFileField } from '@/ui/fields/app-file-field'
import { AppTextField } from '@/ui/fields/app-text-field'
import { AppRadioRows } from '@/ui/fields/toggles'
import { useFields } from '@/ui/fields/use-fields'
import { AppTabs } from '@/ui/layout/app-tabs'
import { isolate } from '@/ui/text/isolate'
import { statusRoute } from '../status/provider-routes'
import { PlanCard } from './plan-card'
import { useSeenTerms } from './use-seen-terms'
import { useSender } from './use-sender'

const periods = [
  { value: 'MONTHLY', label: 'شهري' },
  { value: 'YEARLY', label: 'سنوي' },
]

interface SubscriptionFormProps {
  organization: { id: string; type: string }
  status: MerchantSubscriptionStatus
  accounts: PageData<PaymentAccountModel[]>
}

export function SubscriptionForm({ organization, status, accounts }: SubscriptionFormProps) {
  // People leave for their bank's app between choosing and uploading, and the phone may close this one meanwhile.
  const form = useFields(
    { period: '', planId: '', accountId: 0, reference: '' },
    {},
    { draft: personalDraft(`brintova.subscription.${organization.id}`) },
  )
  const { period: chosenPeriod, planId, accountId: chosenAccount, reference, ...rest } = form.values
  const [picked, setPicked] = useState<{ proof?: PickedFile | null; problem?: string }>({})
  const sender = useSender(status.subscription)
  const isActive = status.hasActiveUsableSubscription
  const period = chosenPeriod || (planToRepeat(status) ?? status.subscription)?.billingPeriod || 'MONTHLY'
  const plans = usePageData({
    ...subscriptionPlansQuery(period, organization.type),
    select: all => selectablePlans(all, status),
  })
  const hasSender = Boolean(sender.senderName && sender.senderPhone)
  const terms = useSeenTerms(organization.id, {
    plans: plans.data,
    chosenId: planId,
    accountId: chosenAccount,
    status,
    accounts: hasSender ? accounts.data : undefined,
  })
  const { plan, accountId, replacedAccount, before } = terms
  const lost = plan ? lostFeatures(plan, status) : []
  const change = plan && before ? plan.priceAmount - before.amount : 0
  // What was paid before the price rose is not all of it.
  const proof = change > 0 ? undefined : picked.proof
  const problem =
    plan && picked.proof && !proof
      ? `أرفق سند المبلغ كله: ${planMoney(plan.currency, plan.priceAmount)}. إن كانا سندين فضعهما في صورة واحدة أو ملف PDF.`
      : picked.problem
  const choose = (values: Partial<typeof form.values>) => {
    form.set(values)
    // Whoever has named a transfer, or may have paid by old terms, pays only the difference.
    if (!picked.proof && !reference.trim() && !before) terms.forgetPlan()
  }
  const chooseAccount = (account: PaymentAccountModel | undefined) => {
    form.set({ accountId: account?.id ?? 0 })
    terms.chooseAccount(account)
  }
  const notPaid = () => {
    setPicked({})
    form.set({ reference: '' })
    terms.startAgain()
  }

  const keepsPlan = (request: MerchantSubscriptionModel) => isUpgradeMode(status) || isUsable(request)
  const submit = useAction(
    async () => {
      if (!plan) throw new Error('اختر باقة الاشتراك')
      if (!accountId) throw new Error('اختر حساب التحويل الخاص بالمنصة')
      if (!proof) throw new Error('ارفع صورة سند دفع الاشتراك')
      const { phone } = authController.state
      const isSameSession = apiClient.watchSession()
      const request = await sendSubscription(subscriptionsRepository, status, {
        ...nothingLeft(rest),
        organizationId: organization.id,
        planId: plan.id,
        billingPeriod: plan.billingPeriod,
        amount: plan.priceAmount,
        currency: plan.currency,
        paymentAccountId: accountId,
        // The account may have got another number under the same identifier: the office reads here where to look.
        proofFileName: replacedAccount ? `${replacedAccount} - ${proof.name}`.replace(/[\\/]/g, ' ') : proof.name,
        proofMimeType: attachmentTypeOf(proof.name) ?? 'image/jpeg',
        proofFileContentBase64: toBase64(proof.bytes),
        proofReference: reference,
        ...sender,
      })
      // An answer that comes after a sign-out leaves nothing on the next person's phone.
      if (!isSameSession()) return request
      form.reset()
      setPicked({})
      if (!keepsPlan(request)) await noteSubmitted(request, organization, phone).catch(() => {})
      return request
    },
    {
      lookIn: 'حالة الاشتراك',
      onLeave: () => go(statusRoute(organization), { replace: true }),
      done: request =>
        keepsPlan(request)
          ? 'تم رفع سند الترقية. تبقى باقتك الحالية فعالة حتى تعتمد الإدارة الباقة الجديدة.'
          : request.initialSignup
            ? 'تم رفع سند الاشتراك، حسابك الآن قيد مراجعة الإدارة'
            : 'تم رفع سند الاشتراك، وهو الآن قيد مراجعة الإدارة',
      onDone: request => keepsPlan(request) || go(statusRoute(organization), { replace: true }),
    },
  )

  const canSubmit = plan && accountId && proof && hasSender
  const [sendLabel, waitLabel] = isUpgradeMode(status)
    ? ['رفع سند الترقية وإرساله للمراجعة', 'اختر الباقة الأعلى والحساب وارفع السند أولًا']
    : ['رفع السند وإرسال الاشتراك للمراجعة', 'اختر الاشتراك والحساب وارفع السند أولًا']

  return (
    <SaveForm of={{ form, busy: submit.busy }}>
      <AppTabs label="الدورية" tabs={periods} value={period} onChange={period => choose({ period })} />
      <PageState
        of={plans}
        empty={
          <AppNotice>
            {isActive
              ? 'لا توجد باقة أعلى متاحة حاليًا. تظهر هنا فقط الباقات التي تضيف ميزات أو حدودًا أعلى من باقتك الحالية.'
              : 'لا توجد باقات متاحة لك الآن. تواصل مع الدعم.'}
          </AppNotice>
        }
      >
        {list => (
          <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,17rem),1fr))] gap-3">
            {list.map(one => (
              <PlanCard
                key={one.id}
                plan={one}
                plans={list}
                chosen={one === plan}
                onChoose={() => choose({ planId: one.id })}
              />
            ))}
          </div>
        )}
      </PageState>
      {plan && isStepDown(plan, status) && (
        <AppNotice live tone="warning">
          هذه الباقة أقل من باقتك الحالية في المدة أو الميزات. عند اعتمادها تُلغى باقتك الحالية ولا يُسترد ما بقي منها.
          {lost.length > 0 && <p className="font-bold">{isolate(`تفقد معها أنت وموظفوك: ${lost.join('، ')}.`)}</p>}
        </AppNotice>
      )}
      <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,22rem),1fr))] items-start gap-4">
        {/* Nobody transfers for what cannot be asked for. */}
        {plan && hasSender && (
          <div className="grid grid-cols-1 gap-4">
            {before && <ChangedTerms plan={plan} before={before} onNotPaid={notPaid} />}
            {/* What is still missing goes to the account that holds now. */}
            {replacedAccount && change <= 0 ? (
              <ReplacedAccount account={replacedAccount} news="غيّرت المنصة حسابها" onNotPaid={notPaid} />
            ) : (
              <AccountsCard accounts={accounts} chosenId={accountId} onChoose={chooseAccount} />
            )}
          </div>
        )}
        <AppPanel title="بيانات سند دفع الاشتراك" stack>
          <AppTextField readOnly label="اسم المرسل من الحساب" help="من بيانات حسابك." value={sender.senderName} />
          <AppTextField
            readOnly
            keyboard="phone"
            label="رقم جوال المرسل من الحساب"
            help="الرقم الذي تدخل به."
            value={sender.senderPhone}
          />
          {!hasSender && (
            <AppNotice tone="warning">تعذر تعبئة اسم أو رقم المرسل تلقائيًا من الحساب. حدّث بيانات حسابك أولًا.</AppNotice>
          )}
          <AppTextField label="رقم العملية / المرجع إن وجد" keyboard="reference" {...form.field('reference')} />
          <AppFileField
            label="رفع صورة أو PDF لسند الاشتراك"
            images
            extensions={proofExtensions}
            file={proof}
            error={problem}
            busy={submit.busy}
            onChange={file => {
              const problem = file && proofProblem(file)
              setPicked(problem ? { problem } : { proof: file })
              // A receipt is for the plan beside it, also when another one is suggested later.
              if (file && !problem) form.set({ period, planId: plan?.id ?? '' })
              if (file && !problem && change > 0) terms.agreeOnPrice()
            }}
          />
          <AppButton
            label={canSubmit ? sendLabel : waitLabel}
            busy={submit.busy}
            onPress={canSubmit ? () => submit.run() : undefined}
          />
        </AppPanel>
      </div>
    </SaveForm>
  )
}

interface ChangedTermsProps {
  plan: SubscriptionPlanModel
  before: { planName: string; amount: number }
  onNotPaid: () => void
}

/** Nobody is asked to pay the whole again. */
function ChangedTerms({ plan: { label, currency, priceAmount }, before, onNotPaid }: ChangedTermsProps) {
  const change = priceAmount - before.amount
  const [paid, now, difference] = [before.amount, priceAmount, Math.abs(change)].map(sum => planMoney(currency, sum))
  const of = before.planName === label ? '' : ` لـ«${before.planName}»`
  return (
    <AppNotice live tone="warning" actionLabel="لم أحوّل بعد" onAction={onNotPaid}>
      <b className="block">{isolate(`كان المطلوب ${paid}${of}، وهو الآن ${now} لـ«${label}».`)}</b>
      {isolate(
        change > 0
          ? `إن كنت قد حوّلت ${paid} فحوّل الباقي فقط، ${difference}، إلى الحساب أدناه، وأرفق السندين معًا في صورة واحدة أو ملف PDF.`
          : `إن كنت قد حوّلت ${paid} فأرفق سندها كما هو${change ? `، واطلب من الدعم إعادة الزيادة ${difference}` : ''}.`,
      )}
    </AppNotice>
  )
}

interface AccountsCardProps {
  accounts: PageData<PaymentAccountModel[]>
  chosenId?: number
  onChoose: (account: PaymentAccountModel | undefined) => void
}

function AccountsCard({ accounts, chosenId, onChoose }: AccountsCardProps) {
  const linesOf = ({ accountName, accountNumber, governorate }: PaymentAccountModel) =>
    [`الاسم: ${accountName}`, `الرقم: ${accountNumber}`, governorate && `المحافظة: ${governorate}`].filter(Boolean)
  const chosen = accounts.data?.find(one => one.id === chosenId)
  return (
    <AppPanel title="حسابات المنصة الرسمية لدفع الاشتراك">
      <PageState of={accounts} empty={<p>لا يوجد حساب للتحويل الآن. لا تحوّل شيئًا، وتواصل مع الدعم.</p>}>
        {list => (
          <AppRadioRows
            label="حساب التحويل"
            value={chosen?.id ?? null}
            onChange={id => onChoose(list.find(one => one.id === id))}
            choices={list.map(one => ({
              value: one.id,
              label: one.bankName,
              help: <span className="whitespace-pre-line">{isolate(linesOf(one).join('\n'))}</span>,
            }))}
          />
        )}
      </PageState>
      {chosen && <AppCopyButton named small tone="soft" label="نسخ رقم الحساب" text={chosen.accountNumber} />}
    </AppPanel>
  )
}

/** The next start of the app then opens on the status page. */
function noteSubmitted(request: MerchantSubscriptionModel, { id, type }: { id: string; type: string }, phone: unknown) {
  const now = new Date().toISOString()
  return localStorageService.getProviderRegistrationDraft().then(draft =>
    localStorageService.setProviderRegistrationDraft({
      ...draft,
      version: 4,
      phone,
      accountType: type.toLowerCase(),
      stage: 'approval_pending',
      organizationId: id || request.organizationId,
      subscriptionSubmitted: true,
      paymentProofSubmitted: true,
      subscriptionId: request.id,
      subscriptionStatus: request.status,
      planName: request.planName,
      submittedAt: now,
      updatedAt: now,
    }),
  )
}

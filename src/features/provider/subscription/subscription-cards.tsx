import { toCode } from '@/core/read/read'
import { formatDate } from '@/core/time/time'
import { isUsable, type MerchantSubscriptionStatus } from '@/data/subscriptions/merchant-subscription-status'
import {
  paymentIsKept,
  paymentKeptLabel,
  planMoney,
  sendBetterReceipt,
  subscriptionStatusLabel,
} from '@/data/subscriptions/subscription-labels'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import { AppButton } from '@/ui/buttons/app-button'
import { AppLink } from '@/ui/buttons/app-link'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import PendingIcon from '~icons/material-symbols/hourglass-top-rounded'
import UpgradeIcon from '~icons/material-symbols/upgrade-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-rounded'

export function CurrentCard({ subscription }: { subscription: MerchantSubscriptionModel }) {
  const { planName, currency, amount, endsAt, reviewNote, isActive, isExpired, isPaymentKept } = subscription
  const runs = isUsable(subscription)
  const status = subscriptionStatusLabel(isActive ? (isExpired ? 'EXPIRED' : 'ACTIVE') : subscription.status)
  return (
    <AppPanel
      icon={runs ? VerifiedIcon : PendingIcon}
      edge={runs ? 'success' : 'warning'}
      title={`${planName} • ${isPaymentKept ? paymentKeptLabel : status}`}
      stack
    >
      <AppFacts
        dense
        facts={[
          ['المبلغ', planMoney(currency, amount)],
          endsAt && ['ينتهي في', formatDate(endsAt, 'yyyy-MM-dd')],
          ifAny('ملاحظة الإدارة', reviewNote),
        ]}
      />
      {subscription.status === 'REJECTED' && !isPaymentKept && (
        <AppNotice tone="warning">{sendBetterReceipt}</AppNotice>
      )}
    </AppPanel>
  )
}

interface PendingUpgradeCardProps {
  upgrade: MerchantSubscriptionModel
  current: MerchantSubscriptionModel | null
}

const planChange = ({ upgrade, current }: PendingUpgradeCardProps) =>
  `الترقية من ${upgrade.previousPlanName || (current?.planName ?? 'الباقة الحالية')} إلى ${upgrade.planName}`

export function PendingUpgradeCard({ upgrade, current }: PendingUpgradeCardProps) {
  const standing = isUsable(current)
    ? 'تبقى الباقة الحالية وميزاتها فعالة حتى تعتمد الإدارة سند الترقية.'
    : 'انتهت باقتك الحالية، وتبقى ميزاتها متوقفة حتى تعتمد الإدارة سند الترقية.'
  return (
    <AppPanel icon={UpgradeIcon} title="طلب ترقية قيد المراجعة" subtitle={planChange({ upgrade, current })}>
      <div className="grid gap-1 text-sm">
        <p>{isolate(`المبلغ المدفوع للترقية: ${planMoney(upgrade.currency, upgrade.amount)}`)}</p>
        <p>{standing} عند الاعتماد تبدأ الباقة الجديدة فورًا.</p>
        <p className="font-bold text-danger">المبلغ السابق غير مسترد ولا يُحتسب رصيدًا من قيمة الباقة الجديدة.</p>
      </div>
    </AppPanel>
  )
}

export function DecidedUpgradeCard({ upgrade, current }: PendingUpgradeCardProps) {
  const isRefused = ['REJECTED', 'SUSPENDED'].includes(toCode(upgrade.status))
  return (
    <AppPanel
      icon={UpgradeIcon}
      edge={isRefused ? 'error' : undefined}
      title={`طلب ترقية • ${subscriptionStatusLabel(upgrade.status)}`}
      subtitle={planChange({ upgrade, current })}
      stack
    >
      <AppFacts
        dense
        facts={[
          ['المبلغ المدفوع للترقية', planMoney(upgrade.currency, upgrade.amount)],
          ifAny('ملاحظة الإدارة', upgrade.reviewNote),
        ]}
      />
      {isRefused && <AppNotice tone="warning">{sendBetterReceipt}</AppNotice>}
    </AppPanel>
  )
}

const WrongReceipt = () => (
  <p className="text-sm">
    إن أرسلت سندًا خطأ فاطلب من{' '}
    <AppLink href="/help-center" className="link">
      الدعم
    </AppLink>{' '}
    رفضه لترسل الصحيح.
  </p>
)

export function LockedSubscriptionNotice({ status }: { status: MerchantSubscriptionStatus }) {
  const { subscription, pendingUpgrade, hasActiveUsableSubscription } = status
  if (pendingUpgrade?.isPending) {
    return (
      <AppPanel title="الترقية قيد المراجعة" tone="warning">
        <p>
          لا يمكن إرسال طلب ترقية ثانٍ حتى تعتمد الإدارة الطلب الحالي أو ترفضه.{' '}
          {hasActiveUsableSubscription
            ? 'باقتك الحالية ما زالت فعالة.'
            : `انتهت باقتك الحالية، ولا تحتاج إلى تجديدها. ${paymentIsKept}`}
        </p>
        <WrongReceipt />
      </AppPanel>
    )
  }
  if (subscription?.isPaymentKept) {
    return (
      <AppPanel title="أرسل المستندات المطلوبة فقط" icon={PendingIcon} stack>
        <AppNotice tone="warning">{paymentIsKept}</AppNotice>
        <AppButton label="مستندات التوثيق" href="/provider-onboarding/documents" className="sm:justify-self-start" />
      </AppPanel>
    )
  }
  return (
    <AppPanel title="اشتراكك قيد مراجعة الإدارة" icon={PendingIcon} stack>
      <p>
        {subscription?.initialSignup ? 'تم إرسال سند الاشتراك الأول للمراجعة.' : 'تم إرسال سند الاشتراك للمراجعة.'} لا
        يمكن رفع طلب آخر حتى تعتمد الإدارة الطلب أو ترفضه.
      </p>
      <AppNotice tone="warning">{paymentIsKept}</AppNotice>
      <WrongReceipt />
      {subscription && (
        <AppFacts
          dense
          facts={[
            ['الباقة', subscription.planName],
            ['الدورية', subscription.billingPeriod === 'YEARLY' ? 'سنوي' : 'شهري'],
          ]}
        />
      )}
      <AppNotice tone="success">
        <b className="block">ميزات باقتك</b>
        تعمل ميزات الباقة بعد موافقة الإدارة. وعند انتهاء الاشتراك يتوقف البيع واستقبال الطلبات حتى التجديد.
      </AppNotice>
    </AppPanel>
  )
}

export function UpgradePolicyNotice() {
  return (
    <AppPanel
      title="سياسة ترقية الباقة"
      subtitle="يمكنك اختيار باقة أعلى مباشرة دون التواصل مع الإدارة. أدخل بيانات التحويل وارفع السند بالطريقة نفسها المستخدمة عند الاشتراك."
    >
      <ul className="text-sm">
        <li>• تُدفع قيمة الباقة الجديدة كاملة.</li>
        <li>• قيمة الاشتراك الحالي لا تُسترد ولا تُخصم من الترقية.</li>
        <li>• تستمر الباقة الحالية حتى موافقة الإدارة.</li>
        <li>• بعد الموافقة تتفعل الباقة الجديدة فورًا وتُلغى الباقة السابقة.</li>
      </ul>
    </AppPanel>
  )
}

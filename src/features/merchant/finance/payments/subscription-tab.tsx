import { cutTitle } from '@/core/format/cut-title'
import { formatDate } from '@/core/time/time'
import { isUsable, type MerchantSubscriptionStatus } from '@/data/subscriptions/merchant-subscription-status'
import { planMoney, subscriptionStatusLabel } from '@/data/subscriptions/subscription-labels'
import type { MerchantSubscriptionModel as Subscription } from '@/data/subscriptions/subscription-models'
import { PageState } from '@/shell/page/page-state'
import type { PageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { cx } from '@/ui/cx'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import DoneIcon from '~icons/material-symbols/check-circle-outline-rounded'
import CheckIcon from '~icons/material-symbols/check-rounded'
import DateIcon from '~icons/material-symbols/event-outline-rounded'
import PendingIcon from '~icons/material-symbols/pending-outline'
import UpgradeIcon from '~icons/material-symbols/upgrade-rounded'
import PlanIcon from '~icons/material-symbols/workspace-premium-outline-rounded'
import { FinanceRows } from '../finance-rows'

const endOf = (subscription: Subscription | null) => formatDate(subscription?.endsAt ?? null, 'yyyy-MM-dd')
const priceOf = ({ currency, amount }: Subscription) => planMoney(currency, amount)
const paymentLabel = (status: string) =>
  ['PAID', 'APPROVED'].includes(status) ? 'مدفوع' : subscriptionStatusLabel(status)

function featuresOf({ features, planCode }: Subscription) {
  if (features.length) return features.slice(0, 8)
  return /PRO|PREMIUM|YEAR/i.test(planCode)
    ? [
        'إدارة المنتجات والطلبات',
        'إظهار حسابات الدفع للعملاء',
        'تقارير ومبيعات متقدمة',
        'إدارة المخزون والفروع',
        'أولوية ظهور أعلى داخل المنصة',
      ]
    : ['إدارة المنتجات والطلبات الأساسية', 'إظهار حسابات الدفع للعملاء', 'استقبال سندات دفع العملاء']
}

export function SubscriptionTab({
  status,
  history,
}: {
  status: MerchantSubscriptionStatus
  history: PageData<Subscription[]>
}) {
  const { subscription, pendingUpgrade, hasActiveUsableSubscription: isRunning } = status
  const standing = subscription
    ? subscriptionStatusLabel(subscription.isActive ? 'EXPIRED' : subscription.status)
    : 'غير مرفوع'
  const nextStep = isRunning ? 'ترقية الباقة' : 'اختيار أو تجديد الباقة'
  return (
    <>
      <EnterpriseResponsiveGrid>
        <DashboardMetricCard
          icon={PlanIcon}
          label="حالة الاشتراك"
          value={isRunning ? 'نشط ومفعّل' : standing}
          tone={isRunning ? 'success' : 'warning'}
        />
        <DashboardMetricCard icon={DateIcon} label="ينتهي" value={endOf(subscription)} tone="info" />
      </EnterpriseResponsiveGrid>
      <AppPanel stack title={subscription?.planName ?? 'لا يوجد اشتراك حالي'}>
        {subscription ? (
          <Plan subscription={subscription} />
        ) : (
          <p>إذا انتهى اشتراكك أو لم يتم اعتماده لن يظهر حسابك للعملاء بشكل كامل.</p>
        )}
        {pendingUpgrade && (
          <AppNotice tone="warning" icon={UpgradeIcon}>
            <b className="block">طلب ترقية قيد المراجعة</b>
            <p>{isolate(`إلى ${pendingUpgrade.planName} • ${priceOf(pendingUpgrade)}`)}</p>
            {isRunning
              ? 'باقتك الحالية تبقى فعالة حتى موافقة الإدارة.'
              : 'انتهت باقتك الحالية، وتبدأ الجديدة فور موافقة الإدارة. لا تحوّل المبلغ مرة أخرى.'}
          </AppNotice>
        )}
        <AppButton
          className="justify-self-start"
          href="/provider-onboarding/subscription"
          icon={isRunning ? UpgradeIcon : PlanIcon}
          label={pendingUpgrade ? 'عرض طلب الترقية' : nextStep}
        />
      </AppPanel>
      <PageState of={history} errorTitle="تعذر تحميل سجل الاشتراكات" empty={null}>
        {history => (
          <AppPanel title={cutTitle('سجل الاشتراكات', 'أحدث', 5, history)}>
            <FinanceRows
              rows={history.slice(0, 5).map(one => ({
                icon: one.isActive ? DoneIcon : PendingIcon,
                title: one.planName,
                notes: [subscriptionStatusLabel(one.status), one.endsAt ? `ينتهي: ${endOf(one)}` : ''],
                amount: priceOf(one),
              }))}
            />
          </AppPanel>
        )}
      </PageState>
    </>
  )
}

function Plan({ subscription }: { subscription: Subscription }) {
  return (
    <>
      <div>
        <AppFacts
          facts={[
            ['المبلغ', priceOf(subscription)],
            ['الدفع', paymentLabel(subscription.paymentStatus)],
            ifAny('مرجع السند', subscription.proofReference),
            ifAny('ملاحظة الإدارة', subscription.reviewNote),
          ]}
        />
        <p className="text-sm text-muted">قاعدة التفعيل: الصلاحيات والميزات تعمل حسب الباقة المعتمدة فقط.</p>
      </div>
      <div className={cx('rounded-field p-3', isUsable(subscription) ? 'bg-success-soft' : 'bg-sunken')}>
        <h3 className="mb-1 font-bold">
          {isUsable(subscription) ? 'الميزات المفعلة حسب اشتراكك' : 'ميزات هذه الباقة، وهي متوقفة الآن'}
        </h3>
        <ul className="grid grid-cols-1 gap-1 text-sm md:grid-cols-2">
          {featuresOf(subscription).map(feature => (
            <li key={feature} className="flex gap-2">
              <CheckIcon aria-hidden className="size-5 shrink-0 text-success" />
              {feature}
            </li>
          ))}
        </ul>
      </div>
    </>
  )
}

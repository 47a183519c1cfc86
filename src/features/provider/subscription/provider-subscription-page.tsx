import { firstCode, firstText, toCode } from '@/core/read/read'
import { useAuth } from '@/data/auth/auth-controller'
import { registrationDraftQuery } from '@/data/onboarding/onboarding-queries'
import { isStoreOrWorkshop } from '@/data/onboarding/provider-onboarding-controller'
import { draftAwaitsApproval } from '@/data/onboarding/provider-standing'
import type { MerchantSubscriptionStatus } from '@/data/subscriptions/merchant-subscription-status'
import { isUpgradeMode, waitingRequestOf } from '@/data/subscriptions/subscription-application'
import { merchantSubscriptionStatusQuery } from '@/data/subscriptions/subscription-status-query'
import { platformAccountsQuery } from '@/data/subscriptions/subscriptions-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppNotice } from '@/ui/feedback/app-notice'
import PremiumIcon from '~icons/material-symbols/workspace-premium-rounded'
import { LeaveFor } from '../onboarding/wizard-step'
import { statusRoute } from '../status/provider-routes'
import { useMayApply } from '../status/use-may-apply'
import {
  CurrentCard,
  DecidedUpgradeCard,
  LockedSubscriptionNotice,
  PendingUpgradeCard,
  UpgradePolicyNotice,
} from './subscription-cards'
import { SubscriptionForm } from './subscription-form'

interface ProviderSubscriptionPageProps {
  organizationId?: string
  targetType?: string
}

export function ProviderSubscriptionPage({ organizationId = '', targetType }: ProviderSubscriptionPageProps) {
  const user = useAuth(state => state.user)
  const mayApply = useMayApply()
  const id =
    organizationId.trim() || (user?.organizations.find(one => isStoreOrWorkshop(one.organizationType))?.id ?? '')
  // The frames keep this answer for as long as the app is open; whoever is about to pay sees a fresh one.
  const current = usePageData({ ...merchantSubscriptionStatusQuery(user?.id ?? '', id), refetchOnMount: 'always' })
  const enabled = current.data !== undefined && !waitingRequestOf(current.data)
  const accounts = usePageData({ ...platformAccountsQuery(), enabled })
  const draft = usePageData(registrationDraftQuery()).data ?? null

  const told = current.data?.organization ?? {}
  const [ownType, wantedType] = [firstCode(told, 'type', 'organization_type'), toCode(targetType)]
  const type = [ownType, wantedType].find(isStoreOrWorkshop) ?? 'MERCHANT'
  const organization = { id, type }

  const content = (status: MerchantSubscriptionStatus) => {
    if (ownType === 'WAREHOUSE') return <AppNotice>لا يحتاج المستودع إلى اشتراك.</AppNotice>
    if (isStoreOrWorkshop(wantedType) && wantedType !== type) {
      return <AppNotice tone="danger">نوع الباقة لا يطابق نوع المؤسسة الحالية</AppNotice>
    }
    const ids = [id, firstText(told, 'id'), firstText(told, 'public_id')]
    if (status.subscription?.isPending && !current.reloading && draftAwaitsApproval(draft, { ids, type })) {
      return <LeaveFor address={statusRoute(organization)} />
    }
    const hasPaid = waitingRequestOf(status) !== null || status.subscription?.isPaymentKept
    const isSuspended = firstCode(told, 'status') === 'SUSPENDED'
    // Who cannot pay now, or has paid already, reads nothing of paying.
    const mayPay = !hasPaid && !isSuspended && mayApply
    return (
      <>
        {mayPay && <Hero isActive={status.hasActiveUsableSubscription} isWorkshop={type === 'WORKSHOP'} />}
        {status.subscription && <CurrentCard subscription={status.subscription} />}
        {status.pendingUpgrade && <PendingUpgradeCard upgrade={status.pendingUpgrade} current={status.subscription} />}
        {status.decidedUpgrade && <DecidedUpgradeCard upgrade={status.decidedUpgrade} current={status.subscription} />}
        {hasPaid ? (
          <LockedSubscriptionNotice status={status} />
        ) : isSuspended ? (
          <AppNotice tone="danger">تم تعليق الحساب مؤقتًا من الإدارة. تواصل مع الدعم أو راجع ملاحظات الإدارة.</AppNotice>
        ) : mayPay ? (
          <>
            {isUpgradeMode(status) && status.subscription?.isExpiringSoon && (
              // Only other plans can be chosen until then, and whoever takes one in haste pays for what they did not want.
              <AppNotice tone="warning">
                تنتهي باقتك قريبًا. لتجديد الباقة نفسها ادفع من هذه الصفحة بعد انتهائها، ويتوقف استقبال طلبات العملاء حتى
                تعتمد الإدارة السند.
              </AppNotice>
            )}
            {isUpgradeMode(status) && <UpgradePolicyNotice />}
            <SubscriptionForm key={id} organization={organization} status={status} accounts={accounts} />
          </>
        ) : (
          <AppNotice>تواصل مع مالك المنشأة لتجديد الاشتراك أو ترقيته.</AppNotice>
        )}
      </>
    )
  }

  return (
    <AppScaffold
      title={type === 'WORKSHOP' ? 'باقات واشتراك الورشة' : 'باقات واشتراك التاجر'}
      bottomNavigation={false}
      onRefresh={() => Promise.all([current.reload(), accounts.reload()])}
    >
      <div className="mx-auto grid max-w-5xl grid-cols-1 gap-4">
        <PageState of={current}>{content}</PageState>
        <AppButton
          outlined
          label="الانتقال إلى حالة الاعتماد"
          href={statusRoute(organization)}
          className="sm:justify-self-start"
        />
      </div>
    </AppScaffold>
  )
}

function Hero({ isActive, isWorkshop }: { isActive: boolean; isWorkshop: boolean }) {
  const choose = isWorkshop ? 'اختر باقة الورشة المناسبة' : 'اختر باقة التاجر المناسبة'
  return (
    <AppCommerceHero
      icon={PremiumIcon}
      title={isActive ? 'رقِّ باقتك مباشرة من التطبيق' : choose}
      subtitle={
        isActive
          ? 'اختر باقة أعلى من الباقات التي أضافها المدير، وادفع قيمتها كاملة ثم ارفع السند. تبقى باقتك الحالية فعالة حتى موافقة الإدارة.'
          : `تظهر هنا فقط الباقات الخاصة ${isWorkshop ? 'بالورشة' : 'بالتاجر'}. ادفع الاشتراك إلى حساب المنصة الرسمي، ثم ارفع السند للمراجعة.`
      }
    />
  )
}

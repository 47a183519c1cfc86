import { useRef, useState } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppChip, AppChipRow } from '@/ui/fields/toggles'
import BankIcon from '~icons/material-symbols/account-balance-outline-rounded'
import VacationIcon from '~icons/material-symbols/beach-access-outline-rounded'
import SettingsIcon from '~icons/material-symbols/settings-outline-rounded'
import StoreIcon from '~icons/material-symbols/store-outline-rounded'
import SyncIcon from '~icons/material-symbols/sync-rounded'
import { useStoreName } from '../own-store'
import { AttentionStrip, BranchScopeKpis, PrimaryKpis, QuickActions } from './hub-figures'
import { type HubPeriod, periods } from './hub-rules'
import { ProductStats } from './product-stats'
import { PackageCard, RecentNotificationsCard, RecentOrdersCard } from './recent-cards'
import { SalesChartCard } from './sales-chart-card'
import { type Hub, useHub } from './use-hub'

export function MerchantHubPage() {
  const [period, setPeriod] = useState<HubPeriod>('day')
  const hub = useHub(period)
  const { isOwner, dashboard, listings, notifications, linkTo } = hub
  const user = useAuth(state => state.user)
  // The cards further down come together, once: one by one they would push each other away from under the finger.
  const hasAnswered = useRef(false)
  hasAnswered.current ||= hub.hasAnswered
  const storeName = useStoreName()

  return (
    <DashboardShell
      sections
      title={isOwner ? 'لوحة تحكم التاجر' : 'لوحة الفرع'}
      subtitle={isOwner ? 'مركز العمليات والمبيعات والمتجر' : 'منتجات وعمليات الفروع المسندة لك فقط'}
      onRefresh={hub.reload}
      actions={isOwner && <AppIconButton icon={SettingsIcon} label="الإعدادات" href="/merchant/settings" />}
    >
      <AppCommerceHero
        title={isOwner ? dashboard?.identity.name || storeName || 'متجر برنتوفا' : user?.displayName || 'إدارة الفرع'}
        subtitle={planLine(hub.plan)}
      >
        {isOwner && (
          <AppChipRow label="الفترة">
            {periods.map(({ value, label }) => (
              <AppChip key={value} label={label} selected={value === period} onPress={() => setPeriod(value)} />
            ))}
          </AppChipRow>
        )}
      </AppCommerceHero>
      {isOwner ? <PrimaryKpis hub={hub} /> : <BranchScopeKpis hub={hub} />}
      <QuickActions hub={hub} />
      {hub.loading && !dashboard && !listings && (
        <AppNotice tone="success" icon={SyncIcon}>
          يتم تحديث مؤشرات المتجر في الخلفية...
        </AppNotice>
      )}
      {hasAnswered.current ? (
        <>
          {hub.plan?.needsFirstBranch && (
            <AppNotice tone="warning" icon={StoreIcon} actionLabel="إضافة فرع" actionHref="/merchant/branches/create">
              لا يمكنك إضافة منتجات بعد: متجرك بلا فرع.
            </AppNotice>
          )}
          {hub.isOnVacation && (
            <AppNotice tone="warning" icon={VacationIcon} actionLabel="الإعدادات" actionHref="/merchant/settings">
              متجرك في إجازة ولا يستقبل طلبات جديدة.
            </AppNotice>
          )}
          {hub.areBranchesClosed && (
            <AppNotice tone="warning" icon={StoreIcon} actionLabel="الفروع" actionHref="/merchant/branches">
              كل فروعك معطلة، فلا تصلك طلبات جديدة. استعد فرعك عندما تعود إلى العمل.
            </AppNotice>
          )}
          {hub.lacksAccount && (
            <AppNotice
              tone="warning"
              icon={BankIcon}
              actionLabel="إضافة حساب دفع"
              actionHref="/merchant/payments?tab=accounts"
            >
              لا يستطيع عملاؤك الدفع بالتحويل: لا يظهر لهم أي حساب لمتجرك.
            </AppNotice>
          )}
          <AttentionStrip hub={hub} />
          {listings && <ProductStats listings={listings} href={linkTo('/merchant/listings')} />}
          <div className="grid grid-cols-1 gap-4 empty:hidden lg:grid-cols-2">
            {isOwner && <SalesChartCard dashboard={dashboard} period={period} onPeriod={setPeriod} />}
            {dashboard && linkTo('/merchant/orders') && <RecentOrdersCard orders={dashboard.recentOrders} />}
            {linkTo('/merchant/notifications') && notifications && notifications.items.length > 0 && (
              <RecentNotificationsCard notifications={notifications.items} />
            )}
            {hub.plan && <PackageCard plan={hub.plan} />}
          </div>
        </>
      ) : (
        <AppCardSkeletonList count={2} />
      )}
      {/* At the top it would push down what is about to be pressed, each time that a weak line loses an answer. */}
      {hub.failed.length > 0 && (
        <div className="sticky bottom-20 z-3 lg:bottom-0">
          <StaleNotice
            message={
              hub.hasAllFailed
                ? 'تعذر تحديث لوحة التاجر الآن. يتم عرض آخر بيانات متاحة.'
                : `تعذر تحديث بعض البيانات: ${hub.failed.join('، ')}`
            }
            onRetry={hub.reload}
            retrying={hub.reloading}
          />
        </div>
      )}
    </DashboardShell>
  )
}

function planLine(plan: Hub['plan']) {
  if (!plan) return 'مركز عمليات المتجر'
  if (!plan.hasActiveUsableSubscription) return 'يتطلب مراجعة الاشتراك'
  const name = plan.subscription?.planName.trim()
  return name ? `الباقة: ${name}` : 'الاشتراك نشط'
}

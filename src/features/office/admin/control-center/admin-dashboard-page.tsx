import { formatMoney } from '@/core/format/number'
import { plainText } from '@/core/format/plain-text'
import type { JsonMap } from '@/core/read/read'
import { tr } from '@/core/texts/texts'
import { adminDashboardSummaryQuery } from '@/data/admin/dashboard/admin-dashboard-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppEmptyState } from '@/ui/feedback/states'
import AnalyticsIcon from '~icons/material-symbols/analytics-outline-rounded'

/** The server chooses its figures. The usual ones are named in Arabic; any other shows its key as sent. */
const meanings = new Map(
  Object.entries({
    usersCount: 'المستخدمون',
    organizationsCount: 'المنشآت',
    ordersCount: 'الطلبات',
    openTicketsCount: 'تذاكر مفتوحة',
    subscriptionTotal: 'إجمالي الاشتراكات',
    totalSubscriptions: 'عدد الاشتراكات',
    activeSubscriptions: 'الاشتراكات النشطة',
    pendingSubscriptions: 'قيد المراجعة',
    expiringSubscriptions: 'قريبة الانتهاء',
    monthlySubscriptionRevenue: 'الإيراد الشهري',
    yearlySubscriptionRevenue: 'الإيراد السنوي',
    subscriptionRevenue: 'إيراد الاشتراكات',
    platformSubscriptionRevenue: 'إيراد المنصة',
    platformProfit: 'ربح المنصة',
    profit: 'الربح',
    revenueModel: 'نموذج الإيراد',
  }),
)

/** Second names of a figure, which get no card while they say the same as the first. */
const twins: Record<string, string> = {
  totalSubscriptions: 'subscriptionTotal',
  platformSubscriptionRevenue: 'subscriptionRevenue',
  profit: 'platformProfit',
}

const entriesOf = (summary: JsonMap) =>
  Object.entries(summary).filter(([key, value]) => !twins[key] || summary[twins[key]] !== value)

function valueText(key: string, value: unknown) {
  if (value === 'SUBSCRIPTION_ONLY') return 'الاشتراكات فقط'
  const isMoney = meanings.has(key) && /revenue|profit/i.test(key)
  return isMoney && typeof value === 'number' ? formatMoney(value, 'ر.ي', { grouped: true }) : plainText(value)
}

const titleKey = 'admin.dashboard'

export function AdminDashboardPage() {
  const summary = usePageData({ ...adminDashboardSummaryQuery(), select: entriesOf, refetchOnMount: 'always' })
  return (
    <AppScaffold title={tr(titleKey) === titleKey ? 'مؤشرات المنصة' : tr(titleKey)} onRefresh={summary.reload}>
      <p className="mb-3 text-sm text-muted">أهم أرقام المنصة في لمحة.</p>
      <PageState
        of={summary}
        loading={<AppCardSkeletonList count={5} />}
        empty={<AppEmptyState title={tr('common.empty')} />}
      >
        {entries => (
          <EnterpriseResponsiveGrid>
            {entries.map(([key, value]) => (
              <DashboardMetricCard
                key={key}
                icon={AnalyticsIcon}
                label={meanings.get(key) ?? key}
                value={valueText(key, value)}
              />
            ))}
          </EnterpriseResponsiveGrid>
        )}
      </PageState>
    </AppScaffold>
  )
}

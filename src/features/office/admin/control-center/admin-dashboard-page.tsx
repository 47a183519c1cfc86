import { plainText } from '@/core/format/plain-text'
import { tr } from '@/core/texts/texts'
import { seconds } from '@/data/admin/admin-requests'
import { adminDashboardSummaryQuery } from '@/data/admin/dashboard/admin-dashboard-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { AppEmptyState } from '@/ui/feedback/states'
import AnalyticsIcon from '~icons/material-symbols/analytics-outline-rounded'

/** The server chooses its figures. Each shows its key as sent; the usual ones are also said in Arabic. */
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

const titleKey = 'admin.dashboard'

export function AdminDashboardPage() {
  const summary = usePageData(
    { ...adminDashboardSummaryQuery(), select: Object.entries<unknown>, refetchOnMount: 'always' },
    { every: seconds(60) },
  )
  return (
    <AppScaffold title={tr(titleKey) === titleKey ? 'مؤشرات المنصة' : tr(titleKey)} onRefresh={summary.reload}>
      <p className="mb-4 text-muted max-sm:hidden">مؤشرات مختصرة من قاعدة البيانات لمراقبة المنصة بسرعة.</p>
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
                value={value === 'SUBSCRIPTION_ONLY' ? 'الاشتراكات فقط' : plainText(value)}
                note={meanings.has(key) && <bdi className="block truncate text-right text-xs">{key}</bdi>}
              />
            ))}
          </EnterpriseResponsiveGrid>
        )}
      </PageState>
    </AppScaffold>
  )
}

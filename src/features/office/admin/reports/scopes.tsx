import { entityLabel } from '@/data/admin/audit/audit-rules'
import type { AdminManagementReportBundle } from '@/data/admin/reports/report-bundle'
import { financeMetrics, providerMetrics, subscriptionMetrics } from '@/data/admin/reports/report-metrics'
import type { AuditRow, UserRow } from '@/data/admin/reports/report-rows'
import { providerTypePoints } from '@/data/admin/reports/report-series'
import { reportDateTime, reportNumber, reportStatusLabel, roleLabel } from '@/data/admin/reports/report-words'
import { usersLimit } from '@/data/admin/users/admin-user'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { SectionTitle } from '@/ui/layout/section-title'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline-rounded'
import SummaryIcon from '~icons/material-symbols/dashboard-customize-outline-rounded'
import DomainIcon from '~icons/material-symbols/domain-rounded'
import PeopleIcon from '~icons/material-symbols/group-outline-rounded'
import AuditIcon from '~icons/material-symbols/manage-search-rounded'
import TableIcon from '~icons/material-symbols/table-chart-outline-rounded'
import PlanIcon from '~icons/material-symbols/workspace-premium-outline-rounded'
import { FigureCards, InsightsGrid, KpiGrid } from './figure-cards'
import { ChartCard, ChartsGrid } from './report-charts'
import { MetricsTable, type ReportColumn, ReportTable } from './report-table'

export const scopes = [
  { value: 'dashboard', label: 'ملخص الإدارة', icon: SummaryIcon, View: DashboardScope },
  { value: 'subscriptions', label: 'الاشتراكات', icon: PlanIcon, View: SubscriptionsScope },
  { value: 'providers', label: 'المزودون', icon: DomainIcon, View: ProvidersScope },
  { value: 'finance', label: 'المالي', icon: WalletIcon, View: FinanceScope },
  { value: 'users', label: 'الحسابات', icon: PeopleIcon, View: UsersScope },
  { value: 'audit', label: 'سجل الإدارة', icon: AuditIcon, View: AuditScope },
] as const

export type AdminManagementReportScope = (typeof scopes)[number]['value']

interface ScopeProps {
  report: AdminManagementReportBundle
}

export function ScopeBody({ scope, report }: ScopeProps & { scope: AdminManagementReportScope }) {
  const { View } = scopes.find(({ value }) => value === scope) ?? scopes[0]
  return (
    <div className="grid grid-cols-1 gap-3">
      <View report={report} />
    </div>
  )
}

function DashboardScope({ report }: ScopeProps) {
  return (
    <>
      <KpiGrid figures={report.figures} />
      <InsightsGrid figures={report.figures} />
      <ChartsGrid report={report} form="full" />
    </>
  )
}

function SubscriptionsScope({ report }: ScopeProps) {
  const title = 'تقرير الاشتراكات'
  return (
    <>
      <FigureCards
        figures={report.figures}
        cards={[
          { figure: 'activeSubscriptions', label: 'نشطة' },
          { figure: 'pendingSubscriptions', label: 'قيد المراجعة' },
          { figure: 'expiringSubscriptions', label: 'قرب الانتهاء' },
          { figure: 'subscriptionCollectedRevenue', label: 'رصيد المنصة' },
        ]}
      />
      <ChartsGrid report={report} form="subscriptions" />
      <AppPanel
        stack
        icon={PlanIcon}
        title={title}
        subtitle="مؤشرات الاشتراكات التي تهم الإدارة: التحصيل، النشطة، المراجعة والانتهاء."
      >
        <MetricsTable label={title} figures={report.figures} metrics={subscriptionMetrics} />
      </AppPanel>
    </>
  )
}

function ProvidersScope({ report: { figures } }: ScopeProps) {
  const title = 'ملخص المزودين'
  return (
    <>
      <SectionTitle
        title="توزيع المزودين"
        subtitle="تقرير إداري بعدد المتاجر والورش المسجلة فقط، وليس تقرير مبيعات تشغيلية."
      />
      <div className="grid grid-cols-1 gap-3 @2xl:grid-cols-2">
        <ChartCard kind="donut" title="المتاجر والورش" points={providerTypePoints(figures)} />
        <AppPanel stack icon={TableIcon} title={title} subtitle="أرقام تفيد الإدارة لمتابعة نمو قاعدة مزودي الخدمة.">
          <MetricsTable label={title} figures={figures} metrics={providerMetrics} titles={['التصنيف', 'العدد']} />
        </AppPanel>
      </div>
    </>
  )
}

function FinanceScope({ report }: ScopeProps) {
  const title = 'التقرير المالي'
  return (
    <>
      <ChartsGrid report={report} form="finance" />
      <AppPanel
        stack
        icon={WalletIcon}
        title={title}
        subtitle="إيرادات الاشتراكات، رصيد المنصة، الإيراد الشهري والسنوي وصافي ربح المنصة."
      >
        <MetricsTable label={title} figures={report.figures} metrics={financeMetrics} />
      </AppPanel>
    </>
  )
}

/** In time order; rows without a date come first. */
const dateColumn = <Row,>(title: string, dateOf: (row: Row) => Date | null): ReportColumn<Row> => ({
  title,
  cell: row => reportDateTime(dateOf(row)),
  sortBy: row => dateOf(row)?.getTime() ?? 0,
})

const userColumns: ReportColumn<UserRow>[] = [
  { title: 'الاسم', cell: user => user.name },
  { title: 'الهاتف', cell: user => user.phone },
  { title: 'الدور', cell: user => roleLabel(user.role) },
  { title: 'الحالة', cell: user => reportStatusLabel(user.status) },
  dateColumn('آخر دخول', user => user.lastLogin),
  { title: 'النشاط', cell: user => reportNumber(Math.round(user.activity)), sortBy: user => user.activity },
]

function UsersScope({ report }: ScopeProps) {
  const title = 'تقرير المستخدمين والموظفين'
  return (
    <>
      {report.usersAreCut && (
        <AppNotice tone="warning">{`تشمل الأرقام التالية ${usersLimit} حساب فقط، وقد توجد حسابات أخرى.`}</AppNotice>
      )}
      <FigureCards
        figures={report.figures}
        cards={[
          { figure: 'newUsers', label: 'المستخدمون الجدد' },
          { figure: 'activeUsers', label: 'النشطون' },
          { figure: 'customers', label: 'العملاء' },
          { figure: 'employees', label: 'الموظفون' },
        ]}
      />
      <AppPanel stack icon={PeopleIcon} title={title} subtitle="المستخدمون الجدد والنشطون وأدوار الموظفين وآخر دخول.">
        <ReportTable label={title} rows={report.users} columns={userColumns} most={80} />
      </AppPanel>
    </>
  )
}

const auditColumns: ReportColumn<AuditRow>[] = [
  { title: 'المستخدم', cell: entry => entry.user },
  { title: 'الإجراء', cell: entry => entry.phrase, note: entry => entry.action.replaceAll('_', ' ') },
  { title: 'الوحدة', cell: entry => entry.module && entityLabel(entry.module) },
  { title: 'القيمة السابقة', cell: entry => entry.oldValue },
  { title: 'القيمة الجديدة', cell: entry => entry.newValue },
  { title: 'IP', cell: entry => entry.ip },
  { title: 'الجهاز', cell: entry => entry.device },
  dateColumn('التاريخ', entry => entry.date),
]

function AuditScope({ report }: ScopeProps) {
  const title = 'تقرير سجل التدقيق'
  return (
    <AppPanel
      stack
      icon={AuditIcon}
      title={title}
      subtitle="المستخدم، الإجراء، الوحدة، القيم السابقة والجديدة، IP والجهاز."
    >
      <ReportTable label={title} rows={report.auditRows} columns={auditColumns} most={150} />
    </AppPanel>
  )
}

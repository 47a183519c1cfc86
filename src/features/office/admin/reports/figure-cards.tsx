import type { FigureName, ReportFigures } from '@/data/admin/reports/report-figures'
import { figureText, insights, kpis } from '@/data/admin/reports/report-metrics'
import type { AppCardStatusTone } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppNotice } from '@/ui/feedback/app-notice'
import type { Icon } from '@/ui/icon'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline-rounded'
import BadgeIcon from '~icons/material-symbols/badge-outline-rounded'
import MonthIcon from '~icons/material-symbols/calendar-month-outline-rounded'
import WorkshopIcon from '~icons/material-symbols/car-repair-outline-rounded'
import YearIcon from '~icons/material-symbols/date-range-outline-rounded'
import DomainIcon from '~icons/material-symbols/domain-rounded'
import ReviewIcon from '~icons/material-symbols/fact-check-outline-rounded'
import PeopleIcon from '~icons/material-symbols/group-outline-rounded'
import AuditIcon from '~icons/material-symbols/manage-search-rounded'
import AlertIcon from '~icons/material-symbols/notification-important-outline-rounded'
import NewPersonIcon from '~icons/material-symbols/person-add-outline-rounded'
import InsightIcon from '~icons/material-symbols/psychology-alt-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'
import PlanIcon from '~icons/material-symbols/workspace-premium-outline-rounded'

const looks: Record<FigureName, { icon: Icon; tone?: AppCardStatusTone }> = {
  subscriptionCollectedRevenue: { icon: WalletIcon, tone: 'success' },
  subscriptionMonthlyRevenue: { icon: MonthIcon, tone: 'info' },
  subscriptionYearlyRevenue: { icon: YearIcon, tone: 'info' },
  totalSubscriptions: { icon: PlanIcon },
  activeSubscriptions: { icon: VerifiedIcon, tone: 'success' },
  pendingSubscriptions: { icon: ReviewIcon, tone: 'warning' },
  expiringSubscriptions: { icon: AlertIcon, tone: 'error' },
  stores: { icon: StoreIcon },
  workshops: { icon: WorkshopIcon },
  providers: { icon: DomainIcon },
  totalUsers: { icon: PeopleIcon, tone: 'info' },
  newUsers: { icon: NewPersonIcon },
  activeUsers: { icon: VerifiedIcon, tone: 'success' },
  customers: { icon: PeopleIcon, tone: 'info' },
  employees: { icon: BadgeIcon, tone: 'info' },
  auditRecords: { icon: AuditIcon, tone: 'neutral' },
}

interface FigureCardsProps {
  figures: ReportFigures
  cards: { figure: FigureName; label: string; hint?: string }[]
}

export function FigureCards({ figures, cards }: FigureCardsProps) {
  return (
    <EnterpriseResponsiveGrid>
      {cards.map(({ figure, label, hint }) => (
        <DashboardMetricCard
          key={figure}
          label={label}
          value={<span className="text-base @5xl:text-lg">{figureText(figures, figure)}</span>}
          note={hint}
          {...looks[figure]}
        />
      ))}
    </EnterpriseResponsiveGrid>
  )
}

export const KpiGrid = ({ figures }: { figures: ReportFigures }) => (
  <FigureCards figures={figures} cards={kpis(figures)} />
)

export function InsightsGrid({ figures }: { figures: ReportFigures }) {
  return (
    <AppPanel stack icon={InsightIcon} title="التحليلات الذكية" subtitle="استنتاجات وتوصيات من أرقام هذا التقرير.">
      <EnterpriseResponsiveGrid tile={200}>
        {insights(figures).map(({ figure, title, message, tone }) => (
          <AppNotice key={figure} icon={looks[figure].icon} tone={tone === 'good' ? 'success' : tone}>
            <b className="block">{title}</b>
            {message}
          </AppNotice>
        ))}
      </EnterpriseResponsiveGrid>
    </AppPanel>
  )
}

import { useOpens } from '@/shell/rights/use-rights'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppChip, AppChipRow } from '@/ui/fields/toggles'
import TicketIcon from '~icons/material-symbols/confirmation-number-outline-rounded'
import BookIcon from '~icons/material-symbols/menu-book-outline-rounded'
import UrgentIcon from '~icons/material-symbols/priority-high-rounded'
import ComplaintIcon from '~icons/material-symbols/report-outline-rounded'
import StarIcon from '~icons/material-symbols/star-outline-rounded'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'
import { type Workload, workloadCounts } from './support-workload'

const shortcuts = [
  { label: 'مركز المساعدة', href: '/help-center', icon: BookIcon },
  { label: 'التذاكر', href: '/support/tickets', icon: TicketIcon },
  { label: 'الشكاوى', href: '/support/complaints', icon: ComplaintIcon },
  { label: 'التقييمات', href: '/support/reviews', icon: StarIcon },
] as const

/** The head of the hub. It counts everything, whatever the filters below it say. */
export function SupportFigures(workload: Workload) {
  const counts = workloadCounts(workload)
  const opens = useOpens()
  return (
    <>
      <AppCommerceHero
        icon={SupportIcon}
        title="مركز الدعم والعمليات"
        subtitle="مراقبة التذاكر، الشكاوى، التقييمات، ومحتوى المساعدة من مكان واحد."
      >
        <AppHeroFigures
          figures={[
            [workload.tickets?.length ?? '—', 'التذاكر'],
            [workload.complaints?.length ?? '—', 'الشكاوى'],
            [workload.reviews?.length ?? '—', 'التقييمات'],
          ]}
        />
      </AppCommerceHero>
      <EnterpriseResponsiveGrid>
        <DashboardMetricCard label="تذاكر مفتوحة" value={counts.openTickets ?? '—'} icon={TicketIcon} tone="info" />
        <DashboardMetricCard
          label="تذاكر عالية"
          value={counts.highPriorityTickets ?? '—'}
          icon={UrgentIcon}
          tone="warning"
        />
        <DashboardMetricCard
          label="شكاوى نشطة"
          value={counts.activeComplaints ?? '—'}
          icon={ComplaintIcon}
          tone="error"
        />
        <DashboardMetricCard
          label="تقييمات للمراجعة"
          value={counts.pendingReviews ?? '—'}
          icon={StarIcon}
          tone="primary"
        />
      </EnterpriseResponsiveGrid>
      <AppChipRow label="اختصارات">
        {shortcuts.map(shortcut => opens(shortcut.href) && <AppChip key={shortcut.href} {...shortcut} />)}
      </AppChipRow>
    </>
  )
}

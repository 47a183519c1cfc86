import { useOpens } from '@/shell/rights/use-rights'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppChip, AppChipRow } from '@/ui/fields/toggles'
import TicketIcon from '~icons/material-symbols/confirmation-number-outline-rounded'
import BookIcon from '~icons/material-symbols/menu-book-outline-rounded'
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
        low
        icon={SupportIcon}
        title="مركز الدعم والعمليات"
        subtitle="مراقبة التذاكر، الشكاوى، التقييمات، ومحتوى المساعدة من مكان واحد."
      >
        <AppHeroFigures
          figures={[
            [counts.openTickets ?? '—', 'تذاكر مفتوحة'],
            [counts.highPriorityTickets ?? '—', 'تذاكر عالية', 'text-warning'],
            [counts.activeComplaints ?? '—', 'شكاوى نشطة', 'text-danger'],
            [counts.pendingReviews ?? '—', 'تقييمات للمراجعة'],
            [workload.tickets?.length ?? '—', 'التذاكر'],
            [workload.complaints?.length ?? '—', 'الشكاوى'],
            [workload.reviews?.length ?? '—', 'التقييمات'],
          ]}
        />
      </AppCommerceHero>
      <div className="min-w-0 max-sm:order-last">
        <AppChipRow label="اختصارات">
          {shortcuts.map(shortcut => opens(shortcut.href) && <AppChip key={shortcut.href} {...shortcut} />)}
        </AppChipRow>
      </div>
    </>
  )
}

import {
  categoryLabel,
  priorityCodes,
  priorityLabel,
  reviewTargetLabel,
  statusPill,
} from '@/data/support/support-labels'
import {
  complaintsQuery,
  helpArticlesQuery,
  reviewsQuery,
  supportFaqsQuery,
  ticketsQuery,
  whatsappLinksQuery,
} from '@/data/support/support-queries'
import { ComplaintList, ReviewList, TicketList } from '@/features/shared/tickets/support-lists'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { SourcesNotice } from '@/shell/page/sources-notice'
import { useSources } from '@/shell/page/use-sources'
import { useOpens } from '@/shell/rights/use-rights'
import { DashboardMetricCard, EnterpriseResponsiveGrid } from '@/ui/dashboard/metrics'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTabs } from '@/ui/layout/app-tabs'
import { SectionTitle } from '@/ui/layout/section-title'
import ArticleIcon from '~icons/material-symbols/article-outline-rounded'
import QuizIcon from '~icons/material-symbols/quiz-outline-rounded'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'
import { SupportFigures } from './support-figures'
import { isInWorkload, type Workload } from './support-workload'

const names = {
  tickets: 'التذاكر',
  complaints: 'الشكاوى',
  reviews: 'التقييمات',
  articles: 'مقالات مركز المساعدة',
  faqs: 'الأسئلة الشائعة',
  links: 'روابط واتساب',
}

export function SupportOperationsHubPage() {
  // Who may not open a list is not asked for it, and sees no tab for it.
  const opens = useOpens()
  const page = useSources(
    {
      tickets: { ...ticketsQuery(true), enabled: opens('/support/tickets') },
      complaints: { ...complaintsQuery(true), enabled: opens('/support/complaints') },
      reviews: { ...reviewsQuery(true), enabled: opens('/support/reviews') },
      // Only counted here.
      articles: { ...helpArticlesQuery(), meta: { lasts: true } },
      faqs: { ...supportFaqsQuery(), meta: { lasts: true } },
      links: { ...whatsappLinksQuery(), meta: { lasts: true } },
    },
    { on: anyEvent },
  )
  return (
    <AppScaffold title="مركز الدعم" onRefresh={page.reload}>
      <SourcesNotice of={page} names={names} />
      <PageState of={page} errorTitle="تعذر تحميل مركز الدعم">
        {({ articles, faqs, links, ...workload }) => (
          <div className="grid grid-cols-1 gap-3">
            <SupportFigures {...workload} />
            <SupportTabs
              {...workload}
              help={{ articles: articles?.length, faqs: faqs?.length, links: links?.length }}
            />
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

const noFilters = { q: '', status: 'ALL', priority: 'ALL' }
const statuses = [
  { value: 'ALL', label: 'كل الحالات' },
  ...['OPEN', 'PENDING', 'IN_PROGRESS', 'RESOLVED', 'CLOSED'].map(value => ({ value, label: statusPill(value).label })),
]
const priorities = [
  { value: 'ALL', label: 'كل الأولويات' },
  ...priorityCodes.map(value => ({ value, label: priorityLabel(value) })),
]

const FilterFields = ({ filters }: { filters: Filters<typeof noFilters> }) => (
  <>
    <AppDropdown label="حالة الطلب" choices={statuses} {...filters.field('status')} />
    <AppDropdown label="الأولوية" choices={priorities} {...filters.field('priority')} />
  </>
)

const helpIcons = { articles: ArticleIcon, faqs: QuizIcon, links: SupportIcon }
const helpKinds = ['articles', 'faqs', 'links'] as const
const statusWords = (status: string) => [status, statusPill(status).label]

function SupportTabs({ help, ...all }: Workload & { help: Record<(typeof helpKinds)[number], number | undefined> }) {
  const { value: tab, onChange: setTab } = useFilters('support-hub.tab', { tab: 'overview' }).field('tab')
  const filters = useFilters('support-hub', noFilters)
  const { q, status, priority } = filters.values

  const tickets = useSearch(all.tickets, q, one => [
    ...[one.subject, one.ticketNumber, one.organizationName, ...statusWords(one.status)],
    ...[one.priority, priorityLabel(one.priority), one.category, categoryLabel(one.category)],
  ]).filter(one => isInWorkload(status, one.status) && isInWorkload(priority, one.priority))
  const complaints = useSearch(all.complaints, q, one => [
    ...[one.subject, one.complaintNumber, ...statusWords(one.status), one.severity, priorityLabel(one.severity)],
  ]).filter(one => isInWorkload(status, one.status))
  const reviews = useSearch(all.reviews, q, one => [
    ...[one.title, one.body, ...statusWords(one.status), one.targetType, reviewTargetLabel(one.targetType)],
  ])

  const helpCount = Object.values(help).reduce<number>((sum, count) => sum + (count ?? 0), 0)
  const tabs = [
    { value: 'overview', label: 'نظرة عامة' },
    all.tickets && { value: 'tickets', label: names.tickets, count: tickets.length },
    all.complaints && { value: 'complaints', label: names.complaints, count: complaints.length },
    all.reviews && { value: 'reviews', label: names.reviews, count: reviews.length },
    { value: 'knowledge', label: 'المساعدة', count: helpCount || undefined },
  ].filter(one => !!one)

  const isOverview = tab === 'overview'
  return (
    <div className="grid grid-cols-1 gap-2">
      <div className="-mb-3">
        <FilterBar filters={filters} hint="بحث في الدعم" fields={FilterFields}>
          <AppTabs label="أقسام الدعم" tabs={tabs} value={tab} onChange={setTab} />
        </FilterBar>
      </div>
      {all.tickets && isOverview && (
        <SectionTitle title="أحدث تذاكر الدعم" actionLabel="إدارة التذاكر" actionHref="/support/tickets" />
      )}
      {all.tickets && (isOverview || tab === 'tickets') && (
        <TicketList manageMode rows={isOverview ? tickets.slice(0, 4) : tickets} empty="لا توجد تذاكر مطابقة." />
      )}
      {all.complaints && isOverview && (
        <SectionTitle title="الشكاوى النشطة" actionLabel="إدارة الشكاوى" actionHref="/support/complaints" />
      )}
      {all.complaints && (isOverview || tab === 'complaints') && (
        <ComplaintList rows={isOverview ? complaints.slice(0, 3) : complaints} empty="لا توجد شكاوى مطابقة." />
      )}
      {tab === 'reviews' && <ReviewList rows={reviews} empty="لا توجد تقييمات مطابقة." />}
      {tab === 'knowledge' && (
        <EnterpriseResponsiveGrid tile={240}>
          {helpKinds.map(kind => (
            <DashboardMetricCard
              key={kind}
              label={names[kind]}
              value={help[kind] ?? '—'}
              icon={helpIcons[kind]}
              href="/help-center"
            />
          ))}
        </EnterpriseResponsiveGrid>
      )}
    </div>
  )
}

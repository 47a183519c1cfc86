import { UserFacingError } from '@/core/http/api-exception'
import { formatDate } from '@/core/time/time'
import { adminVerificationsQuery, wantFullQueue } from '@/data/admin/verifications/admin-verifications-queries'
import { passesQueueFilters } from '@/data/admin/verifications/review-queue'
import type { VerificationRequest } from '@/data/admin/verifications/verification-request'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar, FilterChips } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { ask } from '@/ui/dialogs/ask'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import VerifiedIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { useDecisionActions } from './decision-sheet'
import { DetailsSheet } from './details-sheet'
import { statusChoices, statusLook, typeChoices, typeLabel } from './labels'

const noFilters = { q: '', status: 'ALL', type: 'ALL' }

const columns: Columns<VerificationRequest> = [
  {
    title: 'المنشأة',
    cell: request => request.organizationName,
    note: request => `${typeLabel(request.organizationType)} • ${request.applicant || '-'}`,
  },
  { title: 'المستندات', cell: request => request.documentsCount },
  { title: 'حالة المنشأة', cell: request => statusLook(request.organizationStatus).label },
  {
    title: 'حالة الطلب',
    cell: request => <AppCardStatus {...statusLook(request.status)} />,
    note: request => formatDate(request.submittedAt, 'yyyy-MM-dd'),
    onCard: 'corner',
  },
]

const showDetails = (request: VerificationRequest) => ask(DetailsSheet, { requestId: request.id })

export function AdminVerificationsPage() {
  const queue = usePageData(adminVerificationsQuery(), { every: 4000 })
  const decisionActions = useDecisionActions()

  const filters = useFilters('admin-verifications', noFilters)
  const visible = useSearch(queue.data, filters.values.q, request => [
    request.organizationName,
    request.applicant,
    request.ownerName,
    request.phone,
    request.email,
    request.status,
    request.organizationStatus,
  ]).filter(request => passesQueueFilters(request, filters.values))

  function refresh() {
    wantFullQueue()
    return queue.reload()
  }

  return (
    <AppScaffold title="طلبات الاعتماد" onRefresh={refresh}>
      <AppCommerceHero
        low
        icon={VerifiedIcon}
        subtitle="راجع بيانات التجار والورش والمستندات من مكان واحد."
        className="mb-3"
      >
        <QueueFigures requests={queue.data} />
      </AppCommerceHero>
      <FilterBar
        filters={filters}
        hint="بحث باسم المنشأة أو مقدم الطلب أو الهاتف"
        fields={QueueFilterFields}
        sheet={{ title: 'فلترة طلبات الاعتماد', applyLabel: 'تطبيق الفلاتر', resetLabel: 'مسح', resetApplies: true }}
        found={queue.data && visible.length}
      >
        <FilterChips label="الحالة" choices={statusChoices} {...filters.field('status')} />
      </FilterBar>
      <PageState of={queue.data ? { ...queue, error: null } : queue}>
        {() => (
          <AppList
            label="طلبات الاعتماد"
            rows={visible}
            steady
            all={queue.data}
            keyOf={request => request.id}
            columns={columns}
            actions={request => [
              { label: 'التفاصيل', onPress: () => showDetails(request) },
              ...decisionActions(request),
            ]}
            empty={<AppEmptyState icon={VerifiedIcon} title="لا توجد طلبات اعتماد مطابقة للفلاتر الحالية." />}
          />
        )}
      </PageState>
      {/* Above the rows it would push them down and up again with every poll that a weak line loses. */}
      {queue.data && queue.error && (
        <div className="sticky bottom-20 z-3 mt-3 lg:bottom-0">
          <StaleNotice message={UserFacingError.message(queue.error)} onRetry={refresh} retrying={queue.reloading} />
        </div>
      )}
    </AppScaffold>
  )
}

function QueueFigures({ requests }: { requests: readonly VerificationRequest[] | undefined }) {
  const count = (passes: (request: VerificationRequest) => boolean) => requests?.filter(passes).length ?? '–'
  return (
    <AppHeroFigures
      figures={[
        [count(() => true), 'الكل'],
        [count(request => request.canReview), 'قيد المراجعة'],
        [count(request => request.status === 'APPROVED'), 'معتمد'],
        [requests?.reduce((sum, request) => sum + request.documentsCount, 0) ?? '–', 'مستند'],
      ]}
    />
  )
}

function QueueFilterFields({ filters }: { filters: Filters<typeof noFilters> }) {
  return (
    <>
      <AppDropdown label="حالة الطلب" choices={statusChoices} {...filters.field('status')} />
      <AppDropdown label="نوع المنشأة" choices={typeChoices} {...filters.field('type')} />
    </>
  )
}

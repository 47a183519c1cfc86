import { useQueryClient } from '@tanstack/react-query'
import { counted } from '@/core/format/counted'
import { apiClient } from '@/core/http/api-client'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTabs } from '@/ui/layout/app-tabs'
import SyncIcon from '~icons/material-symbols/sync-rounded'
import PremiumIcon from '~icons/material-symbols/workspace-premium-outline-rounded'
import { AccountsTab } from './settings/accounts-tab'
import { billingPeriods } from './settings/plan-choices'
import { PlansTab } from './settings/plans-tab'
import { PolicyTab, SubscriptionFlow } from './settings/policy-tab'
import {
  isRunning,
  noFilters,
  passesFilters,
  searchFieldsOf,
  standingStill,
  waitsForDecision,
} from './subscription-lists'
import { isListTab, SubscriptionSections } from './subscription-sections'
import { useReviews, useSubscriptions } from './use-subscriptions'

const tabs = [
  { value: 'all', label: 'الكل' },
  { value: 'review', label: 'ترقية/تجديد' },
  { value: 'active', label: 'النشطة' },
  { value: 'expiring', label: 'قريبة الانتهاء' },
  { value: 'plans', label: 'الباقات' },
  { value: 'accounts', label: 'حسابات المنصة' },
  { value: 'policy', label: 'السياسة' },
  { value: 'overview', label: 'آلية الاشتراك' },
] as const
const firstTab: { tab: (typeof tabs)[number]['value'] } = { tab: 'all' }

export function AdminSubscriptionsPage() {
  const { value: tab, onChange: setTab } = useFilters('admin-subscriptions.tab', firstTab).field('tab')
  const reviews = useReviews()
  const { rows, overview, expiring, isSyncing } = useSubscriptions({ paused: reviews.busy })
  const refresh = useRefresh()

  const filters = useFilters('admin-subscriptions', noFilters)
  const found = useSearch(tab === 'expiring' ? expiring : rows.data, filters.values.q, searchFieldsOf).filter(row =>
    passesFilters(row, filters.values),
  )

  const total = overview?.subscriptionTotal
  const noRows = total
    ? `يوجد ${counted(total, 'اشتراك', 'اشتراكات')} في النظام، وجارٍ مزامنة تفاصيلها تلقائيًا.`
    : 'لا توجد اشتراكات مسجلة حتى الآن.'

  return (
    <AppScaffold title="إدارة الاشتراكات" onRefresh={refresh}>
      <div className="grid grid-cols-1 gap-2">
        {isSyncing && (
          <AppNotice live icon={SyncIcon}>
            {`يوجد ${counted(total ?? 0, 'اشتراك', 'اشتراكات')} في النظام، وتتم مزامنة التفاصيل في الخلفية.`}
          </AppNotice>
        )}
        <AppCommerceHero
          low
          icon={PremiumIcon}
          title="الاشتراكات"
          eyebrow={rows.data && !rows.error ? 'محدّث الآن' : 'مباشر'}
        >
          <AppHeroFigures
            figures={[
              [total || (rows.data?.length ?? '—'), 'الإجمالي'],
              [rows.data?.filter(waitsForDecision).length ?? '—', 'ترقية/تجديد'],
              [overview?.activeSubscriptions || (rows.data?.filter(isRunning).length ?? '—'), 'نشطة'],
              [expiring?.length ?? '—', 'قريبة الانتهاء'],
            ]}
          />
        </AppCommerceHero>
        <AppTabs label="أقسام الاشتراكات" tabs={tabs} value={tab} onChange={setTab} />
        {isListTab(tab) && (
          <div>
            <FilterBar
              filters={filters}
              hint="بحث ذكي: المنشأة، الجوال، الباقة، المرجع أو الحالة"
              fields={FilterFields}
            />
            <PageState
              of={rows}
              errorTitle="تعذر تحديث الاشتراكات الآن. ستبقى آخر بيانات متاحة ظاهرة."
              empty={tab === 'all' ? <AppEmptyState title={noRows} /> : undefined}
            >
              {all => (
                <SubscriptionSections
                  tab={tab}
                  rows={found}
                  urgent={standingStill(all)}
                  isNarrowed={filters.active}
                  reviews={reviews}
                />
              )}
            </PageState>
          </div>
        )}
        {tab === 'plans' && <PlansTab />}
        {tab === 'accounts' && <AccountsTab />}
        {tab === 'policy' && <PolicyTab />}
        {tab === 'overview' && <SubscriptionFlow />}
      </div>
    </AppScaffold>
  )
}

/** Reads anew the rows, the counters and whatever the open tab shows. */
function useRefresh() {
  const client = useQueryClient()
  return async () => {
    apiClient.forgetReads()
    const keys = [['subscriptions', 'admin'], adminStoresQuery().queryKey]
    await Promise.all(keys.map(queryKey => client.invalidateQueries({ queryKey })))
  }
}

const organizationTypes = [
  { value: 'ALL', label: 'كل الأنواع' },
  { value: 'MERCHANT', label: 'المتاجر' },
  { value: 'WORKSHOP', label: 'الورش' },
]
const anyPeriod = [{ value: 'ALL', label: 'كل الدوريات' }, ...billingPeriods]

const FilterFields = ({ filters }: { filters: Filters<typeof noFilters> }) => (
  <>
    <AppDropdown label="نوع المنشأة" choices={organizationTypes} {...filters.field('organizationType')} />
    <AppDropdown label="دورية الباقة" choices={anyPeriod} {...filters.field('billingPeriod')} />
  </>
)

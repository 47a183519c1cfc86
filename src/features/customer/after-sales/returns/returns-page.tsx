import { customerReturnsQuery } from '@/data/after-sales/after-sales-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar, FilterChips } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import { CaseCard } from '../case-parts'
import { caseRoutes } from '../case-routes'

const stages = [
  { value: 'ALL', label: 'الكل' },
  { value: 'ACTIVE', label: 'قيد المعالجة' },
  { value: 'CLOSED', label: 'منتهية' },
]

export function CustomerReturnsPage() {
  const returns = usePageData(customerReturnsQuery())
  const filters = useFilters('customer-returns', { q: '', stage: 'ALL' })
  const { q, stage } = filters.values
  const found = useSearch(returns.data, q, one => [one.orderNumber, one.organizationName, one.reason, one.statusLabel])
  const shown = found.filter(one => stage === 'ALL' || one.isClosed === (stage === 'CLOSED'))
  return (
    <AppScaffold title="طلبات الإرجاع والاسترداد" onRefresh={returns.reload}>
      <PageState of={returns} errorTitle="تعذر تحميل طلبات الإرجاع">
        {all => (
          <>
            <AppCommerceHero title="مرتجعاتي" icon={ReturnIcon} className="mb-3">
              <AppHeroFigures
                figures={[
                  [all.length, 'الإجمالي'],
                  [all.filter(one => !one.isClosed).length, 'قيد المعالجة'],
                  [all.filter(one => one.slaBreached).length, 'متأخرة'],
                  [all.filter(one => one.isRefunded).length, 'مستردة'],
                ]}
              />
            </AppCommerceHero>
            <FilterBar filters={filters} hint="بحث برقم الطلب أو المتجر أو السبب" found={shown.length}>
              <FilterChips label="الحالة" choices={stages} {...filters.field('stage')} />
            </FilterBar>
            <AppList
              label="طلبات الإرجاع"
              rows={shown}
              keyOf={one => one.publicId}
              cardHeight={100}
              card={one => (
                <CaseCard
                  of={one}
                  icon={ReturnIcon}
                  title={`الطلب ${one.orderNumber}`}
                  text={one.reason}
                  href={caseRoutes.return(one.publicId)}
                />
              )}
              empty={
                <AppEmptyState
                  icon={ReturnIcon}
                  title="لا توجد طلبات إرجاع مطابقة"
                  message="يمكن إنشاء طلب إرجاع من تفاصيل الطلب المؤهل."
                />
              }
            />
          </>
        )}
      </PageState>
    </AppScaffold>
  )
}

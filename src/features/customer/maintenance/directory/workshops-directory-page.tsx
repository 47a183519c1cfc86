import { counted } from '@/core/format/counted'
import { addressOf } from '@/core/routes/address'
import { workshopDirectoryQuery } from '@/data/maintenance/workshop-directory'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar, NothingFound } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppWorkshopCard } from '@/ui/commerce/app-provider-card'
import { useSettled } from '@/ui/fields/use-settled'
import { AppList } from '@/ui/lists/app-list'
import { Joined } from '@/ui/text/joined'

export function WorkshopsDirectoryPage() {
  const filters = useFilters('workshops-directory', { q: '' })
  const workshops = usePageData(workshopDirectoryQuery(useSettled(filters.values.q.trim(), 500)))
  return (
    <AppScaffold title="دليل الورش" onRefresh={workshops.reload}>
      <FilterBar filters={filters} hint="ابحث عن ورشة" found={workshops.data?.length} />
      <PageState of={workshops} errorTitle="تعذر تحميل الورش">
        {rows => (
          <AppList
            label="الورش"
            rows={rows}
            keyOf={workshop => workshop.id}
            card={({ id, name, rating, distance, branchCount }) => (
              <AppWorkshopCard
                name={name}
                subtitle={
                  <Joined
                    parts={[
                      rating ? `التقييم ${rating}` : 'لا تقييمات بعد',
                      distance,
                      counted(branchCount, 'فرع', 'فروع'),
                    ]}
                  />
                }
                href={addressOf('/customer/workshops/:id', { id })}
              />
            )}
            empty={<NothingFound title="لا توجد ورش مطابقة" message="جرّب تغيير البحث أو موقعك." />}
          />
        )}
      </PageState>
    </AppScaffold>
  )
}

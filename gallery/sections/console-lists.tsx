import { QueryClientProvider, queryOptions } from '@tanstack/react-query'
import { textChoices } from '@/core/texts/labels'
import { queryClient } from '@/data/query/query-client'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { SourcesNotice } from '@/shell/page/sources-notice'
import { useSources } from '@/shell/page/use-sources'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppAnimatedListView } from '@/ui/layout/app-animated-list-view'
import { nothing, Piece, wait } from './frame'

const names = ['أحمد', 'فاطمة', 'عبد الله', 'يحيى', 'أمة الرحمن', 'مصطفى', 'إبراهيم']
const cities = ['صنعاء', 'عدن', 'تعز']
const people = Array.from({ length: 2000 }, (_, index) => ({
  id: index,
  name: `${names[index % 7]} ${names[(index % 5) + 2]} الحميري`,
  phone: `+967${771000000 + index}`,
  city: cities[index % 3],
  status: index % 9 ? 'ACTIVE' : 'BLOCKED',
}))

const usersQuery = queryOptions({ queryKey: ['users'], queryFn: () => wait(300).then(() => people) })
const storesQuery = queryOptions({
  queryKey: ['stores'],
  queryFn: (): Promise<string[]> => wait(300).then(() => Promise.reject(new Error('timeout'))),
})

const noFilters = { q: '', status: 'ALL', city: '' }
const statuses = [
  { value: 'ALL', label: 'الكل' },
  { value: 'ACTIVE', label: 'نشط' },
  { value: 'BLOCKED', label: 'محظور', count: 223 },
]

function UserFilterFields({ filters }: { filters: Filters<typeof noFilters> }) {
  return (
    <AppDropdown label="المدينة" hint="كل المدن" clearable choices={textChoices(cities)} {...filters.field('city')} />
  )
}

function Users() {
  const page = useSources({ users: usersQuery, stores: storesQuery }, { needs: ['users'] })
  const filters = useFilters('gallery-users', noFilters)
  const { q, status, city } = filters.values
  const found = useSearch(page.data?.users, q, user => [user.name, user.phone, user.city]).filter(
    user => (status === 'ALL' || user.status === status) && (!city || user.city === city),
  )
  return (
    <div>
      <FilterBar
        filters={filters}
        hint="ابحث بالاسم أو الجوال"
        fields={UserFilterFields}
        found={page.data && found.length}
        action={<AppButton label="إضافة" onPress={nothing} />}
      >
        <FilterChips label="الحالة" choices={statuses} {...filters.field('status')} />
      </FilterBar>
      <SourcesNotice of={page} names={{ users: 'المستخدمون', stores: 'المتاجر' }} />
      <PageState of={page}>
        {() =>
          found.length ? (
            <AppAnimatedListView
              items={found}
              keyOf={user => user.id}
              height={82}
              columns="sm:grid-cols-2 lg:grid-cols-3"
            >
              {user => (
                <AppCard key={user.id}>
                  <div className="font-bold">{user.name}</div>
                  {user.city} • <bdi>{user.phone}</bdi>
                </AppCard>
              )}
            </AppAnimatedListView>
          ) : (
            <NothingFound />
          )
        }
      </PageState>
    </div>
  )
}

export function ConsoleLists() {
  return (
    <Piece name="FilterBar, useFilters, useSearch, useSources, SourcesNotice">
      <QueryClientProvider client={queryClient}>
        <Users />
      </QueryClientProvider>
    </Piece>
  )
}

import { useMemo, useState } from 'react'
import { adminPlacesQuery } from '@/data/admin/locations/admin-locations-queries'
import {
  choicesFor,
  choosing,
  liesWithin,
  noParents,
  type PlaceRow,
  type PlaceTree,
  parentKeys,
  placeTree,
  withUpperParents,
} from '@/data/admin/locations/place-tree'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterBar } from '@/shell/lists/filter-bar'
import { type Filters, filtersOf } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { useSources } from '@/shell/page/use-sources'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppTabs } from '@/ui/layout/app-tabs'
import { SectionTitle } from '@/ui/layout/section-title'
import AddIcon from '~icons/material-symbols/add-rounded'
import PaymentsIcon from '~icons/material-symbols/payments-outline-rounded'
import { type LocationTab, levelOf, missingBefore, parentLabels, tabs } from './levels'
import { PlaceList } from './place-list'
import { FeeSheet, PlaceSheet } from './place-sheets'

const title = 'إدارة المدن والمواقع'
const noFilters = { q: '', ...noParents }
type WithFilters = { filters: Filters<typeof noFilters> }
const tabChoices = (Object.keys(tabs) as LocationTab[]).map(value => ({ value, label: tabs[value].label }))

/** A city is also found by its governorate; what lies in a city, by its district and that city. */
const wordsOf = (row: PlaceRow) => [row.name, row.nameEn, row.code, row.districtName, row.cityName || row.stateName]

export function AdminLocationsPage() {
  const { page, tree } = usePlaceTree()
  const [tab, setTab] = useState<LocationTab>('states')
  const [chosen, setChosen] = useState(noFilters)
  const filters = filtersOf(noFilters, chosen, changes => setChosen(now => ({ ...now, ...changes })))

  const level = levelOf(tab)
  const searched = useSearch(tree?.[level], chosen.q, wordsOf)
  const found = useMemo(() => searched.filter(row => liesWithin(level, row, chosen)), [searched, level, chosen])

  async function add(tree: PlaceTree) {
    const missing = missingBefore(tab, tree)
    if (missing) {
      setTab(missing)
      return showSnack(`لا توجد ${tabs[missing].label.replace('ال', '')} بعد. ابدأ بزر «${tabs[missing].add}».`)
    }
    const [first = tree.cities[0]] = found
    const city =
      tab === 'fees' ? first : await ask(PlaceSheet, { level, tree, parents: withUpperParents(tree, chosen) })
    if (city) await ask(FeeSheet, { city, tree })
  }

  return (
    <AppScaffold title={title} onRefresh={page.reload}>
      <div className="mb-3 grid grid-cols-1 gap-3">
        <AppCommerceHero low subtitle="محافظات، مدن، مديريات، فروع ورسوم التوصيل.">
          <AppHeroFigures
            figures={[
              [tree?.states.length ?? '—', 'محافظات'],
              [tree?.cities.length ?? '—', 'مدن'],
              [tree?.districts.length ?? '—', 'مديريات'],
              [tree?.areas.length ?? '—', 'فروع'],
              [tree?.zones.length ?? '—', 'رسوم'],
            ]}
          />
        </AppCommerceHero>
        <AppTabs label="القسم" tabs={tabChoices} value={tab} onChange={setTab} />
      </div>
      <FilterBar
        filters={filters}
        hint="بحث ذكي بالاسم أو الكود"
        fields={tree && ((sheet: WithFilters) => <ParentFilters {...sheet} tree={tree} />)}
        found={tree && found.length}
      />
      <PageState of={page} errorTitle="تعذر تحميل بيانات المواقع">
        {() =>
          tree && (
            <div className="grid grid-cols-1 gap-2">
              <SectionTitle
                title={tabs[tab].label}
                trailing={
                  <AppButton
                    small
                    icon={tab === 'fees' ? PaymentsIcon : AddIcon}
                    label={tabs[tab].add}
                    onPress={() => add(tree)}
                  />
                }
              />
              <PlaceList key={tab} tab={tab} rows={found} tree={tree} />
            </div>
          )
        }
      </PageState>
    </AppScaffold>
  )
}

function usePlaceTree() {
  const page = useSources(
    {
      states: adminPlacesQuery('states'),
      cities: adminPlacesQuery('cities'),
      districts: adminPlacesQuery('districts'),
      areas: adminPlacesQuery('areas'),
      zones: adminPlacesQuery('zones'),
    },
    { needs: ['states', 'cities', 'districts', 'areas', 'zones'] },
  )
  const { states, cities, districts, areas, zones } = page.data ?? {}
  const tree = useMemo(
    () => states && cities && districts && areas && zones && placeTree({ states, cities, districts, areas, zones }),
    [states, cities, districts, areas, zones],
  )
  return { page, tree }
}

function ParentFilters({ filters, tree }: WithFilters & { tree: PlaceTree }) {
  return parentKeys.areas.map(key => (
    <AppDropdown
      key={key}
      clearable
      label={parentLabels[key]}
      hint={`كل ${parentLabels[key]}`}
      choices={choicesFor(tree, key, filters.values)}
      value={filters.values[key]}
      onChange={id => filters.set(choosing(key, id))}
    />
  ))
}

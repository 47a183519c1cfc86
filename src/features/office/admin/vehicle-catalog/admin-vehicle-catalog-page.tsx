import { useState } from 'react'
import { adminVehicleCatalogQuery } from '@/data/admin/vehicle-catalog/admin-vehicle-catalog-queries'
import type { AdminVehicleCatalogSnapshot, CatalogLevel } from '@/data/admin/vehicle-catalog/catalog-node'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import { AppLoadingState } from '@/ui/feedback/states'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { AppTabs } from '@/ui/layout/app-tabs'
import { SectionTitle } from '@/ui/layout/section-title'
import AddIcon from '~icons/material-symbols/add-rounded'
import { levels } from './levels'
import { NodeDialog } from './node-dialog'
import { NodeList } from './node-list'

export function AdminVehicleCatalogPage() {
  const page = usePageData(adminVehicleCatalogQuery())
  const [level, setLevel] = useState<CatalogLevel>('makes')
  const [search, setSearch] = useState('')
  const tabs = (Object.keys(levels) as CatalogLevel[]).map(value => ({
    value,
    label: levels[value].label,
    count: page.data?.[value].length,
  }))

  function add(catalog: AdminVehicleCatalogSnapshot) {
    const { parent } = levels[level]
    if (parent && !catalog[parent.level].length) {
      showSnack(parent.missing)
      setLevel(parent.level)
    } else void ask(NodeDialog, { level, catalog })
  }

  return (
    <AppScaffold title="إدارة كتالوج المركبات" onRefresh={page.reload}>
      <div className="grid grid-cols-1 gap-3">
        <AppTabs label="القسم" tabs={tabs} value={level} onChange={setLevel} />
        <AppSearchField
          compact
          hint="ابحث بالاسم العربي أو الإنجليزي"
          value={search}
          onChange={setSearch}
          className="max-w-2xl"
        />
        <PageState of={page} loading={<AppLoadingState text="تتم مزامنة كتالوج المركبات في الخلفية..." />}>
          {catalog => (
            <>
              <SectionTitle
                title={levels[level].label}
                trailing={<AppButton small icon={AddIcon} label={levels[level].add} onPress={() => add(catalog)} />}
              />
              <NodeList key={level} level={level} catalog={catalog} search={search} />
            </>
          )}
        </PageState>
      </div>
    </AppScaffold>
  )
}

import { useMemo } from 'react'
import { labelIn } from '@/core/texts/labels'
import { showChangedNode } from '@/data/admin/vehicle-catalog/admin-vehicle-catalog-queries'
import { adminVehicleCatalogRepository } from '@/data/admin/vehicle-catalog/admin-vehicle-catalog-repository'
import {
  type AdminVehicleCatalogNode,
  type AdminVehicleCatalogSnapshot,
  type CatalogLevel,
  fuelTypes,
  namesById,
  transmissionTypes,
  yearsText,
} from '@/data/admin/vehicle-catalog/catalog-node'
import { NothingFound } from '@/shell/lists/filter-bar'
import { useSearch } from '@/shell/lists/use-search'
import { useAction } from '@/shell/saving/use-action'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import { Joined } from '@/ui/text/joined'
import { levels, switchingOff } from './levels'
import { NodeDialog } from './node-dialog'

type Row = AdminVehicleCatalogNode & { parentName: string }

const variantColumns: Columns<Row> = [
  { title: 'السنوات', cell: yearsText, sortBy: row => row.yearFrom },
  {
    title: 'المحرك',
    cell: row => (row.engineSize || row.engineCode) && <Joined parts={[row.engineSize, row.engineCode]} />,
  },
  { title: 'نوع الوقود', cell: row => labelIn(fuelTypes, row.fuelType, '') },
  { title: 'ناقل الحركة', cell: row => labelIn(transmissionTypes, row.transmissionType, '') },
]

function columnsOf(level: CatalogLevel): Columns<Row> {
  const { one, parent } = levels[level]
  return [
    { title: one, cell: row => row.nameAr, note: row => row.nameEn, sortBy: row => row.nameAr },
    parent !== null && { title: levels[parent.level].one, cell: row => row.parentName, sortBy: row => row.parentName },
    ...(level === 'variants' ? variantColumns : []),
    {
      title: 'الحالة',
      cell: row => <AppCardStatus label={row.isActive ? 'نشط' : 'معطل'} tone={row.isActive ? 'success' : 'neutral'} />,
      onCard: 'corner',
    },
  ]
}

interface NodeListProps {
  level: CatalogLevel
  catalog: AdminVehicleCatalogSnapshot
  search: string
}

export function NodeList({ level, catalog, search }: NodeListProps) {
  const rows = useMemo(() => {
    const { parent } = levels[level]
    const names = namesById(parent ? catalog[parent.level] : [])
    return catalog[level].map(node => ({ ...node, parentName: names.get(node.parentId) ?? '' }))
  }, [catalog, level])
  const columns = useMemo(() => columnsOf(level), [level])
  // Variants are called "2.7 بترول" under every model, so the parent's name is what finds one.
  const found = useSearch(rows, search, row => [row.nameAr, row.nameEn, row.parentName])

  const setActive = useAction(
    (id: number, isActive: boolean) => adminVehicleCatalogRepository.setActive(id, isActive),
    {
      done: (_reply, _id, isActive) => (isActive ? 'تم تفعيل البيان.' : 'تم تعطيل البيان.'),
      lookIn: `قائمة ${levels[level].label}`,
      onDone: (_reply, id, isActive) => showChangedNode(level, id, { isActive }),
    },
  )

  async function toggle(node: Row) {
    const { id, nameAr, isActive } = node
    const message = switchingOff(catalog, level, node)
    if (!isActive || (await confirm({ title: `تعطيل ${nameAr}`, message, confirmLabel: 'تعطيل', danger: true })))
      await setActive.run(id, !isActive)
  }

  return (
    <AppList
      label={levels[level].label}
      rows={found}
      keyOf={node => node.id}
      columns={columns}
      actions={node => [
        { label: 'تعديل', onPress: () => ask(NodeDialog, { level, catalog, node }) },
        {
          label: node.isActive ? 'تعطيل' : 'تفعيل',
          danger: node.isActive,
          onPress: () => toggle(node),
          busy: setActive.busyWith(node.id),
        },
      ]}
      empty={
        <NothingFound
          title="لا توجد بيانات مطابقة."
          message={rows.length ? undefined : `ابدأ بزر «${levels[level].add}».`}
        />
      }
    />
  )
}

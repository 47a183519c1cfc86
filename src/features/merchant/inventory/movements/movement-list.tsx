import type { ReactNode } from 'react'
import type { MerchantInventoryModel } from '@/data/merchant/inventory/inventory-models'
import type { DescribedMovement } from '@/data/merchant/inventory/movement-labels'
import { PageState } from '@/shell/page/page-state'
import type { PageData } from '@/shell/page/use-page-data'
import { AppList } from '@/ui/lists/app-list'
import type { Column } from '@/ui/lists/columns'
import { clockOf, dayOf } from './movement-exports'

export type MovementHistory = PageData<MerchantInventoryModel>

export function HistoryState({ of, children }: { of: MovementHistory; children: () => ReactNode }) {
  return (
    <PageState of={of} errorTitle="تعذر تحميل حركات المخزون" fallback="اسحب للأسفل لإعادة المحاولة.">
      {children}
    </PageState>
  )
}

interface MovementListProps {
  label: string
  rows: readonly DescribedMovement[]
  /** What stands between a movement's product and who made it. */
  columns: Column<DescribedMovement>[]
  empty: ReactNode
}

export function MovementList({ columns, ...list }: MovementListProps) {
  return (
    <AppList
      {...list}
      keyOf={row => row.id || list.rows.indexOf(row)}
      cardHeight={230}
      columns={[
        {
          title: 'المنتج',
          cell: row => row.productName,
          note: row => `${row.sku ? `رقم القطعة: ${row.sku} • ` : ''}الفرع: ${row.branchName}`,
        },
        ...columns,
        { title: 'بواسطة', cell: row => row.performer },
        { title: 'الملاحظة', cell: row => row.note, note: row => row.reference && `المرجع: ${row.reference}` },
        {
          title: 'التاريخ',
          cell: row => dayOf(row.createdAt),
          note: row => row.createdAt && `الوقت: ${clockOf(row.createdAt)}`,
          sortBy: row => row.createdAt,
        },
      ]}
    />
  )
}

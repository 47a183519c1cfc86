import { useMemo } from 'react'
import { toCsv } from '@/core/exports/sheets'
import {
  changeText,
  type DescribedMovement,
  describeMovement,
  type TypedNotes,
} from '@/data/merchant/inventory/movement-labels'
import { useExport } from '@/shell/page/use-export'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { showSnack } from '@/ui/feedback/snack'
import { AppEmptyState } from '@/ui/feedback/states'
import { SectionTitle } from '@/ui/layout/section-title'
import type { Column } from '@/ui/lists/columns'
import PdfIcon from '~icons/material-symbols/picture-as-pdf-outline-rounded'
import MovementsIcon from '~icons/material-symbols/swap-horiz-rounded'
import TableIcon from '~icons/material-symbols/table-outline-rounded'
import { BranchFilter } from '../branch-filter'
import type { StockList } from '../use-stock-list'
import { buildInventoryMovementsPdf, movementsFileName, movementsSheet } from './movement-exports'
import { HistoryState, type MovementHistory, MovementList } from './movement-list'

const columns: Column<DescribedMovement>[] = [
  { title: 'الحركة', cell: row => <ChangeBadges movement={row} />, onCard: 'corner' },
  { title: 'الكمية قبل', cell: row => row.beforeQuantity ?? (row.afterQuantity === null ? '' : '-') },
  { title: 'الكمية بعد', cell: row => row.afterQuantity ?? (row.beforeQuantity === null ? '' : '-') },
]

function ChangeBadges({ movement: { label, change } }: { movement: DescribedMovement }) {
  const tone = change < 0 ? 'error' : 'success'
  return (
    <span className="flex flex-wrap gap-1.5 whitespace-nowrap">
      <AppCardStatus label={label} tone={tone} />
      <AppCardStatus label={<bdi dir="ltr">{changeText(change)}</bdi>} tone={tone} />
    </span>
  )
}

interface MovementsTabProps {
  stock: StockList
  history: MovementHistory
  notes: TypedNotes
  storeName: string
}

export function MovementsTab({ stock, history, notes, storeName }: MovementsTabProps) {
  const movements = useMemo(
    () => history.data?.recentMovements.map(movement => describeMovement(movement, notes)) ?? [],
    [history.data, notes],
  )
  const pdf = useExport(
    async () => ({ name: movementsFileName('pdf'), bytes: await buildInventoryMovementsPdf(movements, storeName) }),
    {
      done: name => `تم تصدير تقرير حركات المخزون PDF إلى التنزيلات: ${name}`,
      failed: 'تعذر تصدير تقرير حركات المخزون',
    },
  )
  const csv = useExport(() => ({ name: movementsFileName('csv'), bytes: toCsv(movementsSheet(movements)) }), {
    done: name => `تم تصدير حركات المخزون إلى التنزيلات: ${name}`,
    failed: 'فشل تصدير ملف المخزون',
  })
  const pressOf = (run: () => void, nothingToExport: string) =>
    history.data && (() => (movements.length ? run() : showSnack(nothingToExport)))

  return (
    <>
      <SectionTitle
        icon={MovementsIcon}
        title="سجل الحركات"
        subtitle="سجل عمليات الإضافة والصرف والتالف والجرد والتحويل والمبيعات."
      />
      <div className="flex flex-wrap items-center gap-2">
        <BranchFilter stock={stock} className="w-full sm:me-auto sm:w-72" />
        {stock.permissions.canExport && (
          <>
            <AppButton
              small
              tone="navy"
              icon={PdfIcon}
              label="تصدير PDF"
              busy={pdf.busy}
              onPress={pressOf(pdf.run, 'لا توجد حركات مخزون لتصديرها')}
            />
            <AppButton
              small
              outlined
              icon={TableIcon}
              label="تصدير CSV"
              busy={csv.busy}
              onPress={pressOf(csv.run, 'لا توجد حركات لتصديرها')}
            />
          </>
        )}
      </div>
      <HistoryState of={history}>
        {() => (
          <MovementList
            label="سجل الحركات"
            rows={movements}
            columns={columns}
            empty={
              <AppEmptyState
                icon={MovementsIcon}
                title="لا توجد حركات"
                message="ستظهر هنا عمليات الإضافة والصرف والتالف والجرد والتحويل عند تنفيذها."
              />
            }
          />
        )}
      </HistoryState>
    </>
  )
}

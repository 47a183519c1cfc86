import { useMemo, useState } from 'react'
import {
  changeText,
  type DescribedMovement,
  describeMovement,
  isStocktakeRecord,
  timesOf,
} from '@/data/merchant/inventory/movement-labels'
import { codeOf } from '@/data/merchant/inventory/stock-rules'
import type { MerchantListingModel as Listing } from '@/data/merchant/listings/merchant-listing'
import { NothingFound } from '@/shell/lists/filter-bar'
import { useSearch } from '@/shell/lists/use-search'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppSearchField } from '@/ui/fields/app-search-field'
import { SectionTitle } from '@/ui/layout/section-title'
import { AppList } from '@/ui/lists/app-list'
import type { Column } from '@/ui/lists/columns'
import AddTaskIcon from '~icons/material-symbols/add-task-rounded'
import ChecklistIcon from '~icons/material-symbols/checklist-rounded'
import { SummaryLine } from '../../summary-line'
import { BranchFilter } from '../branch-filter'
import { codeLine } from '../stock/inventory-item'
import type { StockChanges } from '../use-stock-changes'
import type { StockList } from '../use-stock-list'
import { dayOf } from './movement-exports'
import { HistoryState, type MovementHistory, MovementList } from './movement-list'

const columns: Column<DescribedMovement>[] = [
  {
    title: 'النتيجة',
    cell: row =>
      row.change ? (
        <AppCardStatus label="تمت التسوية" tone="primary" />
      ) : (
        <AppCardStatus label="مطابق" tone="success" />
      ),
    onCard: 'corner',
  },
  { title: 'الكمية في النظام', cell: row => row.beforeQuantity ?? '-' },
  {
    title: 'الكمية الفعلية',
    cell: row => row.afterQuantity ?? '-',
    // As a column of its own it would push the date off the screen.
    note: ({ change }) => <>الفرق: {change ? <bdi dir="ltr">{changeText(change)}</bdi> : 'لا يوجد فرق'}</>,
  },
]

interface StocktakeTabProps {
  stock: StockList
  history: MovementHistory
  changes: StockChanges
}

export function StocktakeTab({ stock, history, changes: { notes, stocktake } }: StocktakeTabProps) {
  const records = useMemo(
    () =>
      (history.data?.recentMovements ?? [])
        .filter(one => isStocktakeRecord(one, notes))
        .map(one => describeMovement(one, notes)),
    [history.data, notes],
  )
  const { from } = timesOf(history.data?.recentMovements ?? [])
  const since = from && `منذ ${dayOf(from)}`
  const settled = records.filter(record => record.change).length
  const mayCount = stock.permissions.canStocktake && stock.scope.manages(...(stock.branch?.ids ?? []))

  async function start() {
    const listings = stock.found
    if (!listings.length) return showSnack('لا توجد منتجات متاحة لبدء الجرد')
    const listing = listings.length === 1 ? listings[0] : await ask(ListingSheet, { listings })
    if (listing) await stocktake(listing)
  }

  return (
    <>
      <SectionTitle
        icon={ChecklistIcon}
        title="جرد المخزون"
        subtitle="مراجعة الكميات الفعلية ومقارنتها بالكميات المسجلة في النظام."
      />
      <div className="flex flex-wrap items-center justify-between gap-2">
        <BranchFilter stock={stock} className="max-w-72 flex-[1_1_9rem]" />
        {mayCount && <AppButton icon={AddTaskIcon} label="بدء جرد جديد" onPress={start} />}
      </div>
      <HistoryState of={history}>
        {() => (
          <>
            <SummaryLine
              title="أرقام الجرد"
              figures={[
                [records.length, ['إجمالي عمليات الجرد', since].filter(Boolean).join(' ')],
                [settled, 'بها فروقات', settled > 0 && 'text-warning'],
                [settled, 'تمت التسوية'],
                [0, 'قيد المراجعة'],
                [records.length - settled, 'بدون فرق'],
              ]}
            />
            <MovementList
              label="عمليات الجرد"
              rows={records}
              columns={columns}
              empty={
                <AppEmptyState
                  icon={ChecklistIcon}
                  title={`لا توجد عمليات جرد ${since ?? 'حتى الآن'}`}
                  message="ابدأ عملية جرد جديدة لمطابقة الكمية الفعلية مع الكمية المسجلة في النظام."
                />
              }
            />
          </>
        )}
      </HistoryState>
    </>
  )
}

function ListingSheet({ listings, answer }: { listings: readonly Listing[] } & Asked<Listing>) {
  const [query, setQuery] = useState('')
  const found = useSearch(listings, query, listing => [listing.title, codeOf(listing), listing.partNumber])
  return (
    <AppDialog kind="sheet" title="اختر منتجًا لبدء الجرد" onDismiss={() => answer()}>
      <AppSearchField
        compact
        hint="اسم المنتج أو SKU أو رقم القطعة"
        value={query}
        onChange={setQuery}
        className="mb-3"
      />
      <AppList
        label="المنتجات"
        rows={found}
        keyOf={listing => listing.id}
        cardHeight={76}
        columns={[
          {
            title: 'المنتج',
            cell: listing => listing.title,
            note: listing => `${codeLine(listing)} • الكمية المسجلة: ${listing.availableQuantity}`,
          },
        ]}
        onOpen={answer}
        empty={<NothingFound />}
      />
    </AppDialog>
  )
}

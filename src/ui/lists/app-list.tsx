import { Fragment, type ReactNode } from 'react'
import { AppCard } from '@/ui/cards/app-card'
import { AppAnimatedListView } from '@/ui/layout/app-animated-list-view'
import { AppFacts, ifAny, isBlank } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import { AppActions } from './app-actions'
import { AppTable } from './app-table'
import type { Column, Columns, RowProps } from './columns'
import { type SteadyOrder, useSteadyOrder } from './use-steady-order'
import { useWidth } from './use-width'

interface AppListProps<Row> extends RowProps<Row>, SteadyOrder<Row> {
  /** The list's accessible name. */
  label: string
  rows: readonly Row[]
  /** With columns the list is a table where there is room; without, a grid of cards. */
  columns?: Columns<Row>
  /** A whole card of the page's own, one element, in place of the one made of `columns`, `href` and `actions`. */
  card?: (row: Row) => ReactNode
  /** About how tall a card is, in pixels. */
  cardHeight?: number
  /** Shown when there are no rows: an `AppEmptyState`. */
  empty?: ReactNode
}

const tableFrom = 760

/**
 * The list of a page: cards on a phone, a table (or a grid of cards) when wide. It draws only what is near the screen.
 *
 *   <AppList
 *     label="الطلبات" rows={found} keyOf={order => order.id} steady empty={<AppEmptyState title="لا توجد طلبات" />}
 *     columns={[
 *       { title: 'الطلب', cell: order => order.number, note: order => order.customerName },
 *       { title: 'الإجمالي', cell: order => formatMoney(order.total), sortBy: order => order.total },
 *       { title: 'الحالة', cell: order => <AppCardStatus label={order.status} />, onCard: 'corner' },
 *     ]}
 *     href={order => addressOf('/merchant/orders/:id', { id: order.id })}
 *     actions={order => [mayManage && { label: 'قبول', onPress: () => accept.run(order.id), busy: accept.busyWith(order.id) }]}
 *   />
 */
export function AppList<Row extends object>(props: AppListProps<Row>) {
  const { label, rows: given, columns, card, cardHeight, empty, steady, all, ...row } = props
  const rows = useSteadyOrder(given, row.keyOf, { steady, all })
  const [box, width] = useWidth<HTMLDivElement>()

  const content = () => {
    if (!rows.length) return empty
    if (!width) return null
    if (columns && width >= tableFrom)
      return <AppTable label={label} rows={rows} columns={columns} steady={steady} {...row} />
    const shown = (columns ?? []).filter(column => column !== false)
    return (
      <section aria-label={label} className="@container">
        <AppAnimatedListView
          label={label}
          items={rows}
          keyOf={row.keyOf}
          height={cardHeight}
          columns="@2xl:grid-cols-2 @5xl:grid-cols-3"
        >
          {one => (
            <Fragment key={row.keyOf(one)}>
              {card ? card(one) : <RowCard {...row} row={one} columns={shown} />}
            </Fragment>
          )}
        </AppAnimatedListView>
      </section>
    )
  }
  return (
    <div ref={box} className="w-full min-w-0">
      {content()}
    </div>
  )
}

interface RowCardProps<Row> extends RowProps<Row> {
  row: Row
  columns: readonly Column<Row>[]
}

function RowCard<Row>({ row, columns: [first, ...others], href, onOpen, actions }: RowCardProps<Row>) {
  const title = first?.cell(row)
  const facts = others.filter(({ onCard }) => !onCard).map(column => ifAny(column.title, withNote(column, row)))
  return (
    <AppCard
      label={typeof title === 'string' ? title : undefined}
      href={href?.(row)}
      onPress={onOpen && (() => onOpen(row))}
      padding="px-4 py-3"
      className="flex flex-col gap-2"
    >
      <div className="flex flex-wrap items-start gap-x-3 gap-y-1">
        <div className="min-w-0 flex-[1_1_8rem] font-bold">
          <div data-name>{isolate(title)}</div>
          {first && noteOf(first, row)}
        </div>
        {others.map(
          ({ title, cell, onCard }) =>
            onCard === 'corner' && (
              <div key={title} className="max-w-full">
                {isolate(cell(row))}
              </div>
            ),
        )}
      </div>
      {facts.some(Boolean) && <AppFacts dense facts={facts} />}
      {actions && <AppActions actions={actions(row)} className="mt-auto flex-wrap" />}
    </AppCard>
  )
}

function withNote<Row>(column: Column<Row>, row: Row) {
  const note = noteOf(column, row)
  if (!note) return column.cell(row)
  return (
    <>
      {isolate(column.cell(row))}
      {note}
    </>
  )
}

function noteOf<Row>(column: Column<Row>, row: Row) {
  const note = column.note?.(row)
  return !isBlank(note) && <div className="text-sm font-normal text-muted">{isolate(note)}</div>
}

import { type CSSProperties, type ReactElement, type ReactNode, useLayoutEffect, useMemo, useState } from 'react'
import { currentEntry } from '@/core/routes/go'
import { afterPaint } from '@/ui/after-paint'
import { AppLink, openPage } from '@/ui/buttons/app-link'
import { clickedControl } from '@/ui/cards/pressable'
import { cx } from '@/ui/cx'
import { isBlank } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import SortIcon from '~icons/material-symbols/arrow-upward-rounded'
import { AppActions } from './app-actions'
import { type Column, type Columns, type RowProps, type Sort, sortRows } from './columns'
import { keptWithin } from './row-window'
import { useRowWindow } from './use-row-window'
import { type SteadyOrder, useSteadyOrder } from './use-steady-order'
import { useWidth } from './use-width'

interface AppTableProps<Row> extends RowProps<Row>, Pick<SteadyOrder<Row>, 'steady'> {
  /** The table's accessible name. */
  label: string
  rows: readonly Row[]
  columns: Columns<Row>
  /** The order it opens in; without one, the order of `rows`. */
  sort?: Sort
  /** For a table that is handed one page of a longer list, which must be sorted as a whole. */
  onSort?: (sort: Sort) => void
}

/** By visit of a page: whoever comes back from a row finds the table as they have sorted it. */
const sorts = new Map<string, Sort>()

/**
 * A table on every screen, for figures that are compared; a list of records wants `AppList`. Only rows near the screen
 * are drawn. Where it fits, its head stays under the top bar; where not, it scrolls sideways and its first column stays.
 *
 *   <AppTable label="المبيعات" rows={products} keyOf={product => product.id} columns={[
 *     { title: 'المنتج', cell: product => product.name },
 *     { title: 'الوحدات', cell: product => product.sold, sortBy: product => product.sold },
 *   ]} />
 */
export function AppTable<Row extends object>({
  label,
  rows,
  columns: given,
  sort: firstSort,
  onSort,
  steady,
  ...row
}: AppTableProps<Row>) {
  const columns = given.filter(column => column !== false)
  const [visit] = useState(() => `${currentEntry().name} ${label}`)
  const [sort, setSort] = useState((!onSort && sorts.get(visit)) || firstSort)
  function changeSort(next: Sort) {
    sorts.set(visit, next)
    setSort(next)
    onSort?.(next)
  }
  const sortBy = columns.find(({ title }) => title === sort?.by)?.sortBy
  // biome-ignore lint/correctness/useExhaustiveDependencies: `sortBy` is a new function at every render; `sort` names it
  const sorted = useMemo(() => (sort && sortBy ? sortRows(rows, sortBy, sort.descending) : rows), [rows, sort])
  const settled = useSteadyOrder(sorted, row.keyOf, { steady: steady && JSON.stringify([steady, sort]) })
  // Who may only look gets no empty column.
  const actions = rows.some(one => row.actions?.(one).some(Boolean)) ? row.actions : undefined

  const [frame, room] = useWidth<HTMLElement>()
  const [table, needed] = useWidth<HTMLTableElement>()
  const scrolls = needed > room
  // biome-ignore lint/correctness/useExhaustiveDependencies: other room or other columns are shared out anew
  useLayoutEffect(() => {
    for (const head of headsOf(table.current)) head.style.width = ''
  }, [room, columns.map(({ title }) => title).join()])
  const head = 'h-11 bg-sunken px-3 text-start whitespace-nowrap print:w-auto!'
  return (
    <section
      ref={frame}
      aria-label={label}
      tabIndex={scrolls ? 0 : undefined}
      // A scrolling box would hold the sticky head to its own edge, not to the page's; a clipping one does not.
      className={cx(
        'relative min-w-0 rounded-field border border-line bg-surface print:overflow-visible',
        scrolls ? 'overflow-x-auto' : 'overflow-clip',
      )}
    >
      <table ref={table} aria-label={label} className="w-full border-separate border-spacing-0 text-sm">
        <thead className={cx(!scrolls && 'sticky top-(--table-top) z-2 print:static')}>
          <tr>
            {columns.map(({ title, sortBy }, index) => {
              const order = sort?.by === title ? (sort.descending ? 'descending' : 'ascending') : undefined
              return (
                <th
                  key={title}
                  scope="col"
                  aria-sort={order}
                  className={cx(head, !index && scrolls && 'sticky start-0')}
                >
                  {sortBy ? (
                    <button
                      type="button"
                      className="inline-flex min-h-11 items-center gap-1 font-bold -outline-offset-2"
                      onClick={() => changeSort({ by: title, descending: order === 'ascending' })}
                    >
                      {title}
                      <SortIcon
                        aria-hidden
                        className={cx('size-4', !order && 'opacity-30', order === 'descending' && 'rotate-180')}
                      />
                    </button>
                  ) : (
                    title
                  )}
                </th>
              )
            })}
            {actions && (
              <th scope="col" className={cx(head, 'w-px print:hidden')}>
                الإجراءات
              </th>
            )}
          </tr>
        </thead>
        <TableBody label={label} rows={settled} keyOf={row.keyOf}>
          {one => (
            <TableRow key={row.keyOf(one)} {...row} actions={actions} row={one} columns={columns} scrolls={scrolls} />
          )}
        </TableBody>
      </table>
    </section>
  )
}

const headsOf = (table: HTMLTableElement | null) => [...(table?.tHead?.querySelectorAll('th') ?? [])]

/**
 * A table shares its width out by the rows that are drawn, so its columns would move whenever these change. They are
 * held once the rows fill a screen and reach well below it: the first few are too poor a sample.
 */
function holdColumns(body: HTMLElement | null) {
  if (!body || body.offsetHeight < innerHeight) return
  if (body.getBoundingClientRect().bottom < innerHeight + 0.75 * keptWithin) return
  const measured = headsOf(body.closest('table')).map(head => [head, head.getBoundingClientRect().width] as const)
  for (const [head, width] of measured) head.style.width = `${width}px`
}

interface TableBodyProps<Row> extends Pick<RowProps<Row>, 'keyOf'> {
  label: string
  rows: readonly Row[]
  children: (row: Row) => ReactElement
}

function TableBody<Row extends object>({ label, rows, keyOf, children }: TableBodyProps<Row>) {
  const { box, elements, before, after } = useRowWindow<Row, HTMLTableSectionElement>({
    label,
    rows,
    keyOf,
    draw: children,
    guess: 53,
    short: 20,
  })
  useLayoutEffect(() => {
    if (elements.length < rows.length) afterPaint(() => holdColumns(box.current))
  })
  return (
    <>
      <UndrawnRows style={before} />
      <tbody data-rows ref={box}>
        {elements}
      </tbody>
      <UndrawnRows style={after} />
    </>
  )
}

const UndrawnRows = ({ style }: { style: CSSProperties }) => (
  <tbody aria-hidden style={style}>
    <tr style={style} />
  </tbody>
)

interface TableRowProps<Row> extends RowProps<Row> {
  row: Row
  columns: readonly Column<Row>[]
  scrolls: boolean
}

function TableRow<Row>({ row, columns, scrolls, href: hrefOf, onOpen, actions }: TableRowProps<Row>) {
  const href = hrefOf?.(row)
  const open = href ? () => openPage(href) : onOpen && (() => onOpen(row))
  const cell = 'h-13 border-t border-line px-3 py-1.5'

  /** The first cell is the row's link or button; a click elsewhere on the row is a convenience for the mouse. */
  const opener = (content: ReactNode) => {
    const look = 'scroll-mt-12 text-start text-primary-ink hover:underline'
    if (href) {
      return (
        <AppLink href={href} className={look}>
          {content}
        </AppLink>
      )
    }
    if (!open) return content
    return (
      <button type="button" onClick={open} className={look}>
        {content}
      </button>
    )
  }

  return (
    <tr
      // Marking a number in order to copy it ends in a click too.
      onClick={event => !clickedControl(event) && !getSelection()?.toString() && open?.()}
      className={cx('bg-surface hover:bg-page', open && 'cursor-pointer')}
    >
      {columns.map((column, index) => {
        const value = column.cell(row)
        const note = column.note?.(row)
        const content = isBlank(value) ? '—' : isolate(value)
        // The first cell says to whom the row's buttons do something.
        const Cell = index ? 'td' : 'th'
        return (
          <Cell
            key={column.title}
            scope={index ? undefined : 'row'}
            className={cx(
              cell,
              !index && 'text-start font-normal',
              !index && scrolls && 'sticky start-0 z-1 bg-inherit',
            )}
          >
            <div className={cx(wrapping(value), !index && 'font-bold')}>{index ? content : opener(content)}</div>
            {!isBlank(note) && <div className={cx('text-xs text-muted', wrapping(note))}>{isolate(note)}</div>}
          </Cell>
        )
      })}
      {actions && (
        <td className={cx(cell, 'print:hidden')}>
          <AppActions actions={actions(row)} className="whitespace-nowrap" />
        </td>
      )}
    </tr>
  )
}

/** Dates, amounts and codes stay on one line; sentences wrap, but not into a word a line. */
const wrapping = (value: ReactNode) =>
  typeof value === 'string' && (value.length > 18 ? 'min-w-32 max-w-md wrap-anywhere' : 'whitespace-nowrap')

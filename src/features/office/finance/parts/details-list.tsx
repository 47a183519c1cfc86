import { type ComponentProps, type ReactNode, useLayoutEffect, useState } from 'react'
import { AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import { AppList } from '@/ui/lists/app-list'
import { AppTable } from '@/ui/lists/app-table'
import type { Columns } from '@/ui/lists/columns'
import { useSteadyOrder } from '@/ui/lists/use-steady-order'
import { useWidth } from '@/ui/lists/use-width'
import { isolate } from '@/ui/text/isolate'
import CloseIcon from '~icons/material-symbols/close-rounded'

interface DetailsListProps<Row extends object> extends Omit<ComponentProps<typeof AppList<Row>>, 'onOpen' | 'href'> {
  columns: Columns<Row>
  /** The few columns that stay while a row's details stand beside the list. */
  columnsBeside: Columns<Row>
  details: (row: Row) => { title: string; content: ReactNode }
  /** Where there is no room beside the list. Resolves when the sheet is closed. Left out where there always is. */
  openSheet?: (row: Row) => Promise<unknown>
}

/** In pixels. */
export const roomForBoth = 900

/**
 * A list whose rows have details to be read before one decides. On a wide screen they open beside it, so that the row's
 * own buttons stay in reach; on a phone they are a sheet, and closing that leads back to the row.
 */
export function DetailsList<Row extends object>(props: DetailsListProps<Row>) {
  const { columns, columnsBeside, details, openSheet, actions, all, ...list } = props
  const { keyOf, steady } = list
  const rows = useSteadyOrder(list.rows, keyOf, { steady, all })
  const [box, width] = useWidth<HTMLDivElement>()
  const [opened, setOpened] = useState<Row | null>(null)
  const key = opened && keyOf(opened)
  const isOpen = (row: Row) => keyOf(row) === key
  // A row that was decided may have left the list; its details stay until another one is opened.
  const shown = rows.find(isOpen) ?? opened

  const isWide = width >= roomForBoth
  const open = (row: Row) => (isWide ? setOpened(row) : void backToRow(openSheet?.(row)))
  const row = {
    onOpen: open,
    actions: actions && ((one: Row) => [...actions(one), { label: 'تفاصيل', onPress: () => open(one) }]),
  }

  const beside = isWide && shown ? details(shown) : null
  useLayoutEffect(() => {
    if (key === null || !isWide) return
    const scrollTo = (part: string, block: ScrollLogicalPosition) =>
      box.current?.querySelector(part)?.scrollIntoView({ block })
    scrollTo('aside', 'start')
    scrollTo('[aria-current]', 'nearest')
  }, [key, isWide, box])

  const [first, ...others] = beside ? columnsBeside.filter(column => column !== false) : []
  const marked = first && {
    ...first,
    cell: (one: Row) => (isOpen(one) ? <Marked>{isolate(first.cell(one))}</Marked> : first.cell(one)),
  }
  return (
    <div
      ref={box}
      className={cx(
        beside &&
          'grid grid-cols-[minmax(0,1fr)_25rem] items-start gap-3 [&_tr:has([aria-current])]:outline-2 [&_tr:has([aria-current])]:-outline-offset-2 [&_tr:has([aria-current])]:outline-primary',
      )}
    >
      {isWide && rows.length ? (
        <AppTable {...list} {...row} rows={rows} columns={marked ? [marked, ...others] : columns} />
      ) : (
        <AppList {...list} {...row} rows={rows} columns={columns} />
      )}
      {beside && <Beside key={key} {...beside} onClose={() => setOpened(null)} />}
    </div>
  )
}

const Marked = ({ children }: { children: ReactNode }) => <span aria-current="true">{children}</span>

function Beside({ title, content, onClose }: { title: string; content: ReactNode; onClose: () => void }) {
  return (
    <aside
      aria-label={title}
      className="sticky top-[calc(var(--top-bar)+12px)] max-h-[calc(var(--screen)-var(--top-bar)-24px)] overflow-y-auto overscroll-contain rounded-card border border-line bg-page"
    >
      <header className="sticky top-0 z-1 flex items-center gap-2 border-b border-line bg-surface ps-4 pe-1">
        <h2 className="min-w-0 flex-1 font-bold">{isolate(title)}</h2>
        <AppIconButton icon={CloseIcon} label="إغلاق" onPress={onClose} />
      </header>
      <div className="grid grid-cols-1 gap-3 p-3">{content}</div>
    </aside>
  )
}

/** The row's buttons stand at its foot, below the place that was pressed to open it. */
async function backToRow(closed: Promise<unknown> | undefined) {
  const row = document.activeElement?.closest('[data-rows] > *')
  await closed
  row?.scrollIntoView({ block: 'nearest' })
}

import type { ReactNode } from 'react'
import { cx } from '@/ui/cx'
import SortIcon from '~icons/material-symbols/arrow-upward-rounded'

interface AppTableProps {
  label: string
  columns: readonly string[]
  rows: readonly (readonly ReactNode[])[]
  /** The sorted column and its direction; a press on a heading asks for another. */
  sort?: { column: number; descending: boolean }
  onSort?: (sort: { column: number; descending: boolean }) => void
}

/** Figures side by side. It scrolls within its own edges; what a row is about stays in sight. */
export function AppTable({ label, columns, rows, sort, onSort }: AppTableProps) {
  const first = 'sticky start-0 bg-surface'
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: without it nobody could scroll with the keyboard
    <section aria-label={label} tabIndex={0} className="overflow-x-auto rounded-field border border-line bg-surface">
      <table className="w-full border-separate border-spacing-0 text-sm">
        <thead>
          <tr>
            {columns.map((column, index) => {
              const sorted = sort?.column === index
              return (
                <th
                  key={column}
                  scope="col"
                  aria-sort={sorted ? (sort.descending ? 'descending' : 'ascending') : undefined}
                  className={cx('h-12 bg-sunken px-4 text-start whitespace-nowrap', !index && 'sticky start-0')}
                >
                  {onSort ? (
                    <button
                      type="button"
                      className="-mx-2 inline-flex min-h-12 items-center gap-1 px-2 font-bold"
                      onClick={() => onSort({ column: index, descending: sorted && !sort.descending })}
                    >
                      {column}
                      <SortIcon
                        aria-hidden
                        className={cx('size-4', !sorted && 'opacity-0', sorted && sort.descending && 'rotate-180')}
                      />
                    </button>
                  ) : (
                    column
                  )}
                </th>
              )
            })}
          </tr>
        </thead>
        <tbody>
          {rows.map((cells, row) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no state
            <tr key={row}>
              {cells.map((cell, index) => (
                <td
                  key={columns[index]}
                  className={cx('border-t border-line px-4 py-3 align-top', index ? '' : `${first} font-bold`)}
                >
                  <div className={cx('line-clamp-2 max-w-55', !index && 'min-w-28')}>{cell}</div>
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  )
}

import type { ReactElement } from 'react'
import type { ParamsOf } from '@/core/routes/address'
import type { PagePath } from '@/shell/navigation/routes'
import type { ConsoleName, consoleAreas } from './consoles'

/** A row of a page table. */
export interface Page<Params> {
  /** Fetches the page's file and answers with the function that draws it. */
  load: () => Promise<(params: Params, query: URLSearchParams) => ReactElement>
  isStartPage?: boolean
}

/** A page for each of these addresses. Between them the tables take all, so an address without a page does not compile. */
export type PageTable<Paths extends PagePath> = { [Path in Paths]: Page<ParamsOf<Path>> }

type ConsolePath<Name extends ConsoleName> = Extract<
  PagePath,
  `/${(typeof consoleAreas)[Name][number]}${'' | `/${string}`}`
>

/** A console's table has the addresses that it is fetched for. */
export type ConsoleTable<Name extends ConsoleName> = PageTable<ConsolePath<Name>>

/** The customer's table has all that are neither a console's nor in a table that everybody has. */
export type CustomerTable<Everybodys> = PageTable<Exclude<PagePath, ConsolePath<ConsoleName> | Everybodys>>

type Draw<File, Params> = (file: File, params: Params, query: URLSearchParams) => ReactElement

/**
 * A page whose file is fetched when it is first shown, together with the query client and all texts.
 *
 *     '/merchant/orders/:id': page(
 *       () => import('@/features/merchant/orders/order-page'),
 *       (file, { id }, query) => <file.OrderPage orderId={id} tab={query.get('tab')} />,
 *     ),
 */
export function page<File, Params>(
  importFile: () => Promise<File>,
  draw: Draw<File, Params>,
  askAhead?: () => unknown,
): Page<Params> {
  return {
    load() {
      const loading = importFile()
      askAhead?.()
      return loading.then(file => (params, query) => draw(file, params, query))
    },
  }
}

/** A page before the sign-in, which makes do with the first download: no queries, and no texts but the first. */
export function startPage<File, Params>(importFile: () => Promise<File>, draw: Draw<File, Params>): Page<Params> {
  return { ...page(importFile, draw), isStartPage: true }
}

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

export type PageTable<Paths extends PagePath = PagePath> = { [Path in Paths]?: Page<ParamsOf<Path>> }

/** A console's table takes only the addresses that it is fetched for. */
export type ConsoleTable<Name extends ConsoleName> = PageTable<
  Extract<PagePath, `/${(typeof consoleAreas)[Name][number]}${'' | `/${string}`}`>
>

type Draw<File, Params> = (file: File, params: Params, query: URLSearchParams) => ReactElement

/**
 * A page whose file is fetched when it is first shown, together with the query client, all texts and all styles.
 *
 *     '/merchant/orders/:id': page(
 *       () => import('@/features/merchant/orders/order-page'),
 *       (file, { id }, query) => <file.OrderPage orderId={id} tab={query.get('tab')} />,
 *     ),
 */
export function page<File, Params>(importFile: () => Promise<File>, draw: Draw<File, Params>): Page<Params> {
  return { load: () => importFile().then(file => (params, query) => draw(file, params, query)) }
}

/** A page before the sign-in, which makes do with the first download: no queries, and only the classes of start.css. */
export function startPage<File, Params>(importFile: () => Promise<File>, draw: Draw<File, Params>): Page<Params> {
  return { ...page(importFile, draw), isStartPage: true }
}

import { type QueryKey, useQueries } from '@tanstack/react-query'
import { paceOf, type ReloadRules, useReloading } from './reloading'
import { combineSources } from './sources'
import type { PageData } from './use-page-data'

type Source = { queryKey: QueryKey; queryFn?: unknown }

type DataOf<Query extends Source> =
  NonNullable<Query['queryFn']> extends infer Load
    ? Load extends (...args: never[]) => infer Answer
      ? Awaited<Answer>
      : never
    : never

type SourcesData<Queries extends Record<string, Source>, Needed extends keyof Queries> = {
  [Name in keyof Queries]: Name extends Needed ? DataOf<Queries[Name]> : DataOf<Queries[Name]> | undefined
}

interface SourcesRules<Name> extends ReloadRules {
  needs?: readonly Name[]
}

export interface Sources<Data> extends PageData<Data> {
  /** The sources whose last load failed. */
  failed: (keyof Data)[]
}

/**
 * A page that shows several things of the server at once, and still stands when some fail. A failed source keeps its
 * last answer or stays undefined: show a dash for it, never a zero. So does one with `enabled: false`, which is no
 * failure. It is the page's error when a needed source fails, or all do. A query's `select` is not supported.
 *
 *   const page = useSources({ orders: ordersQuery(), stores: storesQuery() }, { needs: ['orders'], every: 30_000 })
 *   <SourcesNotice of={page} names={{ orders: 'الطلبات', stores: 'المتاجر' }} />
 *   <PageState of={page}>{({ orders, stores }) => …}</PageState>
 */
export function useSources<Queries extends Record<string, Source>, Needed extends keyof Queries = never>(
  queries: Queries,
  { needs = [], on, ...rules }: SourcesRules<Needed> = {},
): Sources<SourcesData<Queries, Needed>> {
  const list = Object.values(queries).map(query => ({ ...query, ...paceOf(rules) }))
  const results = useQueries({ queries: list as { queryKey: QueryKey }[] })
  const reload = useReloading(
    list.map(query => query.queryKey),
    on,
  )
  const page = combineSources(Object.keys(queries), results, needs as readonly string[])
  return { ...page, data: page.data as SourcesData<Queries, Needed> | undefined, reload }
}

import { type QueryKey, type UseQueryOptions, useQuery } from '@tanstack/react-query'
import { paceOf, type ReloadRules, useReloading } from './reloading'

export interface PageData<Data> {
  /** The last good answer; a reload that fails leaves it as it is. */
  data: Data | undefined
  error: Error | null
  /** The first load is under way, or a new one for other data. */
  loading: boolean
  reloading: boolean
  /** Asks the server again. Never fails: the outcome shows in `data` and `error`. */
  reload: () => Promise<void>
}

/** The one way in which a page gets what it shows from the server. */
export function usePageData<Answer, Data = Answer, Key extends QueryKey = QueryKey>(
  query: UseQueryOptions<Answer, Error, Data, Key>,
  rules: ReloadRules = {},
): PageData<Data> {
  const { data, error, isPending, isFetching } = useQuery({ ...query, ...paceOf(rules) })
  const reload = useReloading([query.queryKey], rules.on)
  return { data, error, loading: isPending && isFetching, reloading: isFetching, reload }
}

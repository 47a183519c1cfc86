import { type QueryKey, type UseQueryOptions, useQuery } from '@tanstack/react-query'
import { useCallback, useEffect } from 'react'
import { apiClient } from '@/core/http/api-client'
import { appLifecycle } from '@/platform/lifecycle'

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

interface ReloadRules {
  /** Reloads this often while the app is in sight, in milliseconds. */
  every?: number
  /** Reloads when the person comes back to the app. */
  onResume?: boolean
}

/** The one way in which a page gets what it shows from the server. */
export function usePageData<Answer, Data = Answer, Key extends QueryKey = QueryKey>(
  query: UseQueryOptions<Answer, Error, Data, Key>,
  { every, onResume }: ReloadRules = {},
): PageData<Data> {
  const { data, error, isPending, isFetching, refetch } = useQuery(query)
  const waits = query.enabled === false

  const reload = useCallback(async () => {
    // The client answers equal questions from its own short memory; a reload is meant for the server.
    apiClient.forgetReads()
    await refetch({ cancelRefetch: false })
  }, [refetch])

  useEffect(() => {
    if (!every || waits) return
    const timer = setInterval(() => appLifecycle.visible && reload(), every)
    return () => clearInterval(timer)
  }, [every, waits, reload])

  useEffect(() => (onResume && !waits ? appLifecycle.onResume(reload) : undefined), [onResume, waits, reload])

  return { data, error, loading: isPending && isFetching, reloading: isFetching, reload }
}

import type { ReactNode } from 'react'
import { UserFacingError } from '@/core/http/api-exception'
import { AppCardSkeletonList } from '@/ui/feedback/skeletons'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppErrorState } from '@/ui/feedback/states'
import type { PageData } from './use-page-data'

interface PageStateProps<Data> {
  of: PageData<Data>
  children: (data: Data) => ReactNode
  /** The page's own shape while it loads. */
  loading?: ReactNode
  /** Shown in place of an empty list. */
  empty?: ReactNode
  errorTitle?: string
  /** For technical failures that have no sentence of their own. */
  fallback?: string
  /** Said in place of the reason when a reload failed. */
  stale?: string
}

/**
 * Draws loaded data in the one way all pages share: its shape while it loads, the error with a retry when the first
 * load failed, and what was there before, with a note, when a later one did.
 */
export function PageState<Data>({ of, children, loading, empty, errorTitle, fallback, stale }: PageStateProps<Data>) {
  const { data, error, reloading, reload } = of
  const message = error && UserFacingError.message(error, { fallback })
  if (data === undefined) {
    if (message) return <AppErrorState title={errorTitle} message={message} onRetry={reload} retrying={reloading} />
    return loading ?? <AppCardSkeletonList count={3} />
  }
  const nothing = empty !== undefined && Array.isArray(data) && data.length === 0
  return (
    <>
      {message && <StaleNotice message={stale ?? message} onRetry={reload} retrying={reloading} />}
      {nothing ? empty : children(data)}
    </>
  )
}

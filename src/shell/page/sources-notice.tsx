import { StaleNotice } from '@/ui/feedback/stale-notice'
import type { Sources } from './use-sources'

interface SourcesNoticeProps<Data> {
  of: Sources<Data>
  /** What each source is called. */
  names: NoInfer<Record<keyof Data, string>>
}

/** Names the sources that a page stands without. Silent while `PageState` tells a failure of the whole page. */
export function SourcesNotice<Data>({ of, names }: SourcesNoticeProps<Data>) {
  if (!of.data || of.error || !of.failed.length) return null
  const failed = [...new Set(of.failed.map(source => names[source]))].join('، ')
  return <StaleNotice message={`تعذر تحديث بعض البيانات: ${failed}`} onRetry={of.reload} retrying={of.reloading} />
}

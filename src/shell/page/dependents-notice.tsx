import { useRef } from 'react'
import { AppNotice } from '@/ui/feedback/app-notice'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import type { PageData } from './use-page-data'

interface DependentsNoticeProps<Data> {
  of: PageData<Data>
  /** What is looked for, with its article. */
  what: string
  /** Whom the press hits, and what can be done for them first; nothing when it hits nobody. */
  children: (data: Data) => string | false | undefined
}

/**
 * In a question or form that takes something away: names who depends on it, before the press. Silence says that nobody
 * does, so there is none while this is still being read, or could not be.
 */
export function DependentsNotice<Data>({ of, what, children: textOf }: DependentsNoticeProps<Data>) {
  const { data, error, reloading, reload } = of
  // What another page has left may be of this morning. Once read here, it follows by itself.
  const isRead = useRef(false)
  isRead.current ||= data !== undefined && !error && !reloading
  const isKnown = data !== undefined && isRead.current
  const text = isKnown && textOf(data)
  if (isKnown ? !text : !error && !reloading) return null
  return (
    // It stands there before the answer comes: not every screen reader reads out a new one that comes with its text.
    <div role="status" className="col-span-full">
      {text && <AppNotice tone="warning">{text}</AppNotice>}
      {!isKnown && error && (
        <div className="*:mb-0">
          <StaleNotice message={`تعذر التحقق من ${what}. راجعها قبل المتابعة.`} onRetry={reload} retrying={reloading} />
        </div>
      )}
      {!isKnown && !error && <StillLooking for={what} />}
    </div>
  )
}

/** Also in place of a notice whose own code is still on its way. */
export const StillLooking = ({ for: what }: { for: string }) => (
  <p className="col-span-full text-sm text-muted">{`جاري التحقق من ${what}...`}</p>
)

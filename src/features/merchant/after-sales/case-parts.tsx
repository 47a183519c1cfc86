import { normalizeDigits } from '@/core/phone/yemen-phone'
import { formatDate } from '@/core/time/time'
import type { MerchantCaseTimelineEntry } from '@/data/merchant/after-sales/merchant-cases'
import { useFilters } from '@/shell/lists/use-filters'
import { AppPanel } from '@/ui/cards/app-panel'
import { useSettled } from '@/ui/fields/use-settled'
import { AppTimeline } from '@/ui/layout/app-timeline'
import { isolate } from '@/ui/text/isolate'

export const caseTime = (time: Date | null) => (time ? formatDate(time, 'yyyy/MM/dd HH:mm') : 'لا يوجد تاريخ')

/** Search and status of a list of cases. The server applies both, so `asked` waits until the typing rests. */
export function useCaseFilters(list: string) {
  const filters = useFilters(list, { q: '', status: 'ALL' })
  const { status } = filters.values
  const q = useSettled(filters.values.q, 500)
  return { filters, asked: { q: normalizeDigits(q), status: status === 'ALL' ? '' : status } }
}

/** A customer's own words in a row of a list. */
export const Excerpt = ({ text }: { text: string }) => (
  <span className="line-clamp-2 max-w-md font-normal">{isolate(text)}</span>
)

interface CaseTimelineProps {
  title: string
  of: { status: string; updatedAt: Date | null; timeline: readonly MerchantCaseTimelineEntry[] }
  labelOf: (status: string) => string
}

export function CaseTimeline({ title, of, labelOf }: CaseTimelineProps) {
  const steps = of.timeline.map(entry => ({
    title: entry.note || labelOf(entry.status),
    note: `${entry.actorName} • ${caseTime(entry.createdAt)}`,
    failed: entry.status.endsWith('REJECTED'),
  }))
  return (
    <AppPanel title={title}>
      <AppTimeline steps={steps.length ? steps : [{ title: labelOf(of.status), note: caseTime(of.updatedAt) }]} />
    </AppPanel>
  )
}

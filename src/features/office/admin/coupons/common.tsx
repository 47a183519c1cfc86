import { toDate } from '@/core/read/read'
import { formatDate } from '@/core/time/time'
import { labelIn } from '@/data/rewards/reward-labels'
import { AppCardStatus, type AppCardStatusTone } from '@/ui/cards/app-card-details'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppTimeField } from '@/ui/field-groups/week-hours-field'
import { AppDateField } from '@/ui/fields/app-date-field'
import { AppFacts, type Fact } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'

export const choicesOf = (labels: Record<string, string>) =>
  Object.entries(labels).map(([value, label]) => ({ value, label }))

const statusTones: Record<string, AppCardStatusTone> = {
  ACTIVE: 'success',
  SENT: 'success',
  DRAFT: 'info',
  PAUSED: 'warning',
  EXPIRED: 'error',
  CANCELLED: 'error',
}

export function StatusPill({ status, labels }: { status: string; labels: Record<string, string> }) {
  return <AppCardStatus label={labelIn(labels, status)} tone={statusTones[status] ?? 'primary'} />
}

export function dateText(written: string) {
  const date = toDate(written)
  return date ? formatDate(date, 'yyyy-MM-dd') : written || '—'
}

export function DetailsSheet({
  title,
  subtitle,
  facts,
  answer,
}: { title: string; subtitle: string; facts: Fact[] } & Asked<true>) {
  return (
    <AppDialog kind="sheet" title={title} onDismiss={() => answer()}>
      <p className="mb-3 text-muted">{isolate(subtitle || 'تفاصيل كاملة')}</p>
      <AppFacts facts={facts} blank="—" />
    </AppDialog>
  )
}

interface MomentFieldProps {
  label: string
  /** The time of day that a newly chosen day gets. */
  usualTime: string
  /** "2026-07-01T00:00:00", or empty. */
  value: string
  onChange: (value: string) => void
}

/** A day, and once there is one, its time. */
export function MomentField({ label, usualTime, value, onChange }: MomentFieldProps) {
  const [day, time] = [value.slice(0, 10), value.slice(11, 16) || usualTime]
  return (
    <div role="group" aria-label={label} className="flex flex-wrap items-end gap-2 *:flex-[1_1_8rem]">
      <AppDateField clearable label={label} value={day} onChange={day => onChange(day && `${day}T${time}:00`)} />
      {day && <AppTimeField label="الساعة" value={time} onChange={time => time && onChange(`${day}T${time}:00`)} />}
    </div>
  )
}

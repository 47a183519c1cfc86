import { labelIn, lookUp } from '@/core/texts/labels'
import { reformatDate } from '@/core/time/dates'
import { AppCardStatus, type AppCardStatusTone } from '@/ui/cards/app-card-details'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppFacts, type Fact } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'

const statusTones: Record<string, AppCardStatusTone> = {
  ACTIVE: 'success',
  SENT: 'success',
  DRAFT: 'info',
  PAUSED: 'warning',
  EXPIRED: 'error',
  CANCELLED: 'error',
}

export function StatusPill({ status, labels }: { status: string; labels: Record<string, string> }) {
  return <AppCardStatus label={labelIn(labels, status)} tone={lookUp(statusTones, status) ?? 'primary'} />
}

export const dateText = (written: string) => reformatDate(written, 'yyyy-MM-dd') || written || '—'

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

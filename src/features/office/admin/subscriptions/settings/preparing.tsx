import { AppCard } from '@/ui/cards/app-card'
import { Spinner } from '@/ui/feedback/spinner'

/** In place of a tab that has nothing to show yet. */
export function Preparing() {
  return (
    <AppCard className="flex items-center gap-3 text-muted">
      <Spinner />
      <span role="status">جارٍ تجهيز هذا القسم...</span>
    </AppCard>
  )
}

import { financeStatusTone, merchantFinanceStatusLabel } from '@/data/merchant/finance/finance-status'
import { AppCardStatus } from '@/ui/cards/app-card-details'

export function FinanceStatus({ status }: { status: string }) {
  return <AppCardStatus label={merchantFinanceStatusLabel(status)} tone={financeStatusTone(status)} />
}

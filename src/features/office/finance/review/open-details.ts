import { UserFacingError } from '@/core/http/api-exception'
import type { FinanceRecord } from '@/data/finance/finance-record'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'

export async function openDetails(title: string, record: FinanceRecord) {
  try {
    const { DetailsSheet } = await import('./details-sheet')
    await ask(DetailsSheet, { title, record })
  } catch (error) {
    showSnack(UserFacingError.message(error), { tone: 'danger' })
  }
}

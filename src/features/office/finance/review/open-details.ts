import { UserFacingError } from '@/core/http/api-exception'
import type { FinanceRecord, ProofFile } from '@/data/finance/finance-record'
import { showSecureFilePreview } from '@/shell/files/show-secure-file-preview'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'

export const openProofFile = (file: ProofFile) => showSecureFilePreview({ ...file, title: 'سند الدفع' })

export async function openDetails(title: string, record: FinanceRecord) {
  try {
    const { DetailsSheet } = await import('./details-sheet')
    await ask(DetailsSheet, { title, record, openFile: openProofFile })
  } catch (error) {
    showSnack(UserFacingError.message(error), { tone: 'danger' })
  }
}

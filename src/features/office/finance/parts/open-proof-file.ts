import type { ProofFile } from '@/data/finance/finance-record'
import { showSecureFilePreview } from '@/shell/files/show-secure-file-preview'

export const openProofFile = (file: ProofFile) => showSecureFilePreview({ ...file, title: 'سند الدفع' })

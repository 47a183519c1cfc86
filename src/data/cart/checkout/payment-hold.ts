import type { CustomerPaymentSummary } from './payment-models'

const due = ['PENDING', 'UNPAID', 'STARTED', 'WAITING_PROOF', 'REJECTED']

/** Bank and number. */
export const accountLine = (account?: { providerName: string; accountIdentifier: string } | null) =>
  [account?.providerName, account?.accountIdentifier]
    .map(part => part?.trim())
    .filter(Boolean)
    .join(' • ')

const isByTransfer = ({ paymentMethod }: CustomerPaymentSummary) => !/CASH|COD|BRN_WALLET/i.test(paymentMethod)

/** Its money is still to come by a transfer. */
export const awaitsTransfer = (summary: CustomerPaymentSummary) =>
  due.includes(summary.paymentStatus.trim().toUpperCase()) && isByTransfer(summary)

/** Its money is still to come, however it is paid. */
export const isStillOwed = ({ paymentStatus }: CustomerPaymentSummary) =>
  [...due, 'PENDING_COD', 'FAILED'].includes(paymentStatus.trim().toUpperCase())

/** It was called off, and a transfer to the store's own account is with the store. */
export const leavesTransfer = (summary: CustomerPaymentSummary) =>
  /^CANCELL?ED$/i.test(summary.paymentStatus.trim()) && isByTransfer(summary)

/** Why nobody may transfer its money now, if so; then no account is shown either. The server's own words come first. */
export function transferHold(summary: CustomerPaymentSummary) {
  const { canUploadProof, destination, resultTitle, resultMessage } = summary
  if (!awaitsTransfer(summary) || (canUploadProof && destination)) return null
  if (canUploadProof) {
    return {
      resultTitle: 'لا يوجد حساب للتحويل الآن',
      resultMessage:
        'لم يحدد المتجر حسابًا يستقبل المبلغ. لا تحوّل شيئًا حتى يظهر الحساب هنا. إن كنت قد حوّلت من قبل فارفع السند.',
    }
  }
  return { resultTitle, resultMessage: resultMessage || 'لا تحوّل مبلغًا لهذا الطلب الآن.' }
}

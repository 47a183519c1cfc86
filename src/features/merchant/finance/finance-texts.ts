import { reformatDate } from '@/core/time/dates'
import type { MerchantInvoice, MerchantPayment } from '@/data/merchant/finance/finance-models'
import { merchantFinanceStatusLabel } from '@/data/merchant/finance/finance-status'
import { methodName } from '@/data/payments/method-name'

/** In local time; a text that is no date stays as it came. */
export const timeText = (text: string, pattern = 'yyyy-MM-dd HH:mm') => reformatDate(text, pattern) || text

export const issueTime = (invoice: MerchantInvoice, pattern?: string) =>
  timeText(invoice.issuedAt || invoice.createdAt, pattern)

export const channelOf = (payment: MerchantPayment) => methodName(payment.providerLabel || payment.providerCode)

export const statusChoices = (...keys: string[]) => [
  { value: 'ALL', label: 'الكل' },
  ...keys.map(value => ({ value, label: merchantFinanceStatusLabel(value) })),
]

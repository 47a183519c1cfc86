import { expect, test } from 'vitest'
import { MerchantInvoice } from '@/data/merchant/finance/finance-models'
import { branchOfInvoice } from './invoice-branch'
import { invoiceDocument, invoiceFileName } from './merchant-invoice-pdf'

const branches = [
  { id: '1', publicId: 'br_a', branchName: 'عدن ', isHeadOffice: false },
  { id: '2', publicId: 'br_b', branchName: 'صنعاء', isHeadOffice: true },
]

test.each([
  [{ branchId: 1 }, '1'],
  [{ branchId: 'br_a' }, '1'],
  [{ branchName: 'عدن' }, '1'],
  [{ branchId: 9, branchName: 'عدن' }, '2'],
  [{}, '2'],
])('%j belongs to branch %s', (sent, id) =>
  expect(branchOfInvoice(MerchantInvoice.fromMap(sent), branches)?.id).toBe(id),
)

test('an invoice without lines still makes a whole document, under a safe name', () => {
  const invoice = MerchantInvoice.fromMap({
    number: 'INV-2024/0007',
    total: 7000.5,
    currency: 'sar',
    status: 'rejected',
  })
  const { head, blocks } = invoiceDocument(invoice)
  expect(invoiceFileName(invoice)).toBe('invoice_INV-2024-0007.pdf')
  expect(head.pill).toEqual({ text: 'غير محدد', tone: 'danger' })
  expect(blocks).toContainEqual(expect.objectContaining({ rows: [['منتجات الطلب', 1, 'ر.س 7000.50', 'ر.س 7000.50']] }))
})

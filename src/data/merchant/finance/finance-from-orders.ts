import { sumOf } from '@/core/format/amounts'
import { formatDate } from '@/core/time/time'
import type { MerchantOrderModel as Order } from '../orders/merchant-order'
import { type MerchantFinanceSummary, MerchantInvoice, MerchantLedgerEntry, MerchantPayment } from './finance-models'
import { groupsOf } from './finance-readers'
import {
  isConfirmedFinanceStatus,
  isPendingFinanceStatus,
  isRefundedFinanceStatus,
  merchantFinanceStatusKey,
} from './finance-status'
import { isRefunded, refundsOf, totalOf } from './refunds'

const calledOff = ['CANCELLED', 'REJECTED', 'ملغي', 'ملغى', 'مرفوض']
const isFinanceRelevantOrder = (order: Order) => !calledOff.includes(order.status)

const lastChange = (order: Order) => order.confirmedAt ?? order.createdAt
const isoText = (time: Date | null) => time && formatDate(time, 'yyyy-MM-ddTHH:mm:ss')

export const lineTotal = (line: Order['items'][number]) => line.total || line.unitPrice * line.quantity

function paymentStatusOf({ paymentStatus, paymentMethod }: Order) {
  const key = merchantFinanceStatusKey(paymentStatus)
  if (isConfirmedFinanceStatus(key)) return 'CONFIRMED'
  if (['REFUNDED', 'PARTIALLY_REFUNDED', 'FAILED', 'CANCELLED'].includes(key)) return key
  return paymentMethod.trim() === 'COD' || !key ? 'PENDING' : key
}

export const paymentsFromOrders = (orders: readonly Order[]) =>
  orders.filter(isFinanceRelevantOrder).map(order =>
    MerchantPayment.fromMap({
      id: order.id,
      amount: order.total,
      refundedAmount: order.refundedAmount,
      currency: order.currency,
      status: paymentStatusOf(order),
      orderNumber: order.orderNumber,
      customerName: order.customerName,
      providerCode: order.paymentMethod,
      providerLabel: order.paymentCollectionLabel,
      providerReference: order.id,
      createdAt: isoText(order.createdAt),
      confirmedAt: isoText(order.confirmedAt),
    }),
  )

export const invoicesFromOrders = (orders: readonly Order[]) =>
  orders.filter(isFinanceRelevantOrder).flatMap(invoicesOf)

/** The order's invoices; where the server has issued none, one that is made from the order. */
function invoicesOf(order: Order) {
  const implied = { id: '', invoiceNumber: '', totalAmount: 0, issuedAt: lastChange(order) }
  return (order.invoices.length ? order.invoices : [implied]).map(invoice =>
    MerchantInvoice.fromMap({
      id: invoice.id || order.id,
      invoiceNumber: invoice.invoiceNumber || (order.orderNumber ? `INV-${order.orderNumber}` : `فاتورة ${order.id}`),
      orderNumber: order.orderNumber,
      customerName: order.customerName,
      customerPhone: order.customerPhone,
      branchId: order.branchPublicId ?? order.branchId,
      branchName: order.branchName,
      status: order.paymentStatus || 'ISSUED',
      paymentMethodLabel: order.paymentCollectionLabel,
      subtotalAmount: order.subtotalAmount,
      discountAmount: order.discountAmount,
      deliveryFee: order.deliveryFee,
      totalAmount: invoice.totalAmount || order.total,
      currency: order.currency,
      issuedAt: isoText(invoice.issuedAt),
      createdAt: isoText(order.createdAt),
      items: order.items.map(line => ({ ...line, total: lineTotal(line) })),
    }),
  )
}

/** What came in for an order, and what went back for a part of it. */
function ledgerEntriesOf(order: Order) {
  const { id, orderNumber, currency, total, refundedAmount } = order
  const common = { currency, reference: orderNumber || id, createdAt: isoText(lastChange(order)) }
  const paid = { id: `sale-${id}`, type: 'CREDIT', amount: total, description: `دفعة عميل مؤكدة للطلب ${orderNumber}` }
  const back = {
    ...{ id: `refund-${id}`, type: 'REFUNDED', amount: -refundedAmount },
    // An order does not tell when.
    createdAt: null,
    description: `أُعيد إلى العميل من الطلب ${orderNumber}`,
  }
  return (refundedAmount ? [paid, back] : [paid]).map(entry => MerchantLedgerEntry.fromMap({ ...common, ...entry }))
}

/** The statement holds them all, and a phone's clipboard takes no more than a megabyte. */
const mostRecent = 500

/** `told` are the refunds in the server's report. */
export function buildFinanceSummaryFromOrders(
  all: readonly Order[],
  told?: { refundsAmount: number; returnedOrdersCount: number },
): MerchantFinanceSummary {
  const orders = all.filter(isFinanceRelevantOrder).sort((a, b) => Number(lastChange(b)) - Number(lastChange(a)))
  const payments = paymentsFromOrders(orders)
  const invoices = invoicesFromOrders(orders)
  const paymentsThat = (are: (status: string) => boolean) => sumOf(payments, one => (are(one.status) ? one.amount : 0))
  const totalSales = totalOf(orders)
  const refunds = refundsOf(orders, told?.refundsAmount)
  const refundsCount = Math.max(orders.filter(isRefunded).length, told?.returnedOrdersCount ?? 0)
  return {
    currency: (orders[0] ?? all[0])?.currency ?? 'YER',
    totalSales,
    netSales: totalSales - refunds,
    collected: paymentsThat(isConfirmedFinanceStatus),
    pendingBalance: paymentsThat(isPendingFinanceStatus),
    invoiceCount: invoices.length,
    invoiceTotal: sumOf(invoices, invoice => invoice.total),
    paymentStatuses: [
      ...groupsOf(
        payments.filter(payment => !isRefundedFinanceStatus(payment.status)),
        payment => payment.status,
      ).map(([status, group]) => ({ status, count: group.length, total: sumOf(group, payment => payment.amount) })),
      ...(refunds ? [{ status: 'REFUNDED', count: refundsCount, total: refunds }] : []),
    ],
    recentPayments: payments.slice(0, mostRecent),
    recentInvoices: invoices.slice(0, mostRecent),
    ledger: orders.filter(order => isConfirmedFinanceStatus(order.paymentStatus)).flatMap(ledgerEntriesOf),
    financeSummaryFromOrders: true,
  }
}

/*
 * Shows payments as transactions, though none are stored separately: each is a view of an order.
 * An intent sets how the order is to be paid, and a proof then attaches an uploaded file to it.
 */
import type { Hono } from 'hono'
import { choosePayment, submitProof } from '../../../records/money/proofs'
import { type Order, totalOf } from '../../../records/orders/order'
import { orders } from '../../../records/orders/orders'
import { letMove } from '../../../records/orders/self-walking'
import { accountsOf } from '../../../records/organizations/bank-accounts'
import { files } from '../../../seed/files'
import { readBody, refuse, reply, textOf } from '../../../server/reply'
import { signedIn } from '../../../server/sessions'
import type { World } from '../../../server/world'
import { merchantWords } from '../../../views/trade/trade-words'
import { ownOrder } from './orders'

const methods = [
  { code: 'BANK_TRANSFER', nameAr: 'تحويل بنكي', instructionsAr: 'حوّل المبلغ إلى حساب المتجر ثم ارفع سند التحويل.' },
  { code: 'CASH_ON_DELIVERY', nameAr: 'الدفع عند الاستلام', instructionsAr: 'ادفع نقدًا عند استلام الطلب.' },
]

/**
 * The transaction has the order's own id, which is why the proofs route can hand its id straight
 * to ownOrder.
 */
const transactionView = (order: Order) => ({
  id: order.id,
  orderId: order.id,
  internalReference: `PAY-${order.id}`,
  status: merchantWords.payment(order),
  amount: totalOf(order),
  currency: 'YER',
})

export function paymentIntentRoutes(app: Hono, world: World) {
  app.get('/payments/methods', c => reply(c, methods))

  app.get('/payments/my', c => {
    const { person } = signedIn(world, c)
    const own = orders(world).filter(order => order.personId === person.id)
    return reply(c, own.map(transactionView))
  })

  app.post('/payments/orders/:id/intents', async c => {
    const order = ownOrder(world, c)
    const { paymentMethodCode: code } = await readBody(c, { paymentMethodCode: 'اختر طريقة الدفع' })
    // The client knows one cash code; the order decides which is meant, so a PICKUP order is
    // stored as CASH_ON_PICKUP.
    if (code === 'CASH_ON_DELIVERY') choosePayment(world, order, `CASH_ON_${order.fulfillmentMethod}`, null)
    else {
      // An account already on the order is kept; otherwise the first one the store has for orders
      // is used. A store with none is refused.
      const accountId = order.accountId ?? accountsOf(world, order.organizationId, 'ORDERS')[0]?.id
      if (code !== 'BANK_TRANSFER' || !accountId) refuse(422, 'PAYMENT_OPTION_INVALID', 'اختر طريقة دفع متاحة')
      choosePayment(world, order, code, accountId)
    }
    return reply(c, transactionView(order), 201)
  })

  app.post('/payments/:id/proofs', async c => {
    const order = ownOrder(world, c)
    const sent = await readBody(c, { fileUrl: 'أرفق سند الدفع' })
    // The id is the part after uploaded-files/ up to the next slash: uploaded-files/abc/view gives
    // abc.
    const file = files(world).get(/uploaded-files\/([^/]+)/.exec(sent.fileUrl)?.[1] ?? '')
    // A file that is not found fails this test as well, because undefined equals no owner.
    if (file?.ownerId !== order.personId) refuse(422, 'FILE_NOT_FOUND', 'ملف السند غير موجود. ارفعه مرة أخرى.')
    submitProof(world, order, { reference: textOf(sent.referenceNumber), file })
    letMove(world, order)
    return reply(c, transactionView(order), 201)
  })
}

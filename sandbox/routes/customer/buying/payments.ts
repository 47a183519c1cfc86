/*
 * Shows what a customer still owes on an order and takes the payment, either as proof of a
 * transfer or from the wallet. Both post routes change the order, call letMove and answer with a
 * fresh paymentView, so the client gets the state after the change. The view is derived from the
 * order, its proofs and its payment events on each call, and it also decides which account,
 * message and actions the customer is shown.
 */
import type { Hono } from 'hono'
import {
  canSendProof,
  canStillPay,
  isDueToSuspended,
  isSuspended,
  payFromWallet,
  submitProof,
} from '../../../records/money/proofs'
import { walletOf } from '../../../records/money/wallet'
import { type Order, openProposalOf, totalOf } from '../../../records/orders/order'
import { letMove } from '../../../records/orders/self-walking'
import { receivingAccount } from '../../../records/organizations/bank-accounts'
import { files } from '../../../seed/files'
import { readBody, refuse, reply, textOf } from '../../../server/reply'
import type { World } from '../../../server/world'
import { ownOrder } from './orders'

export function paymentRoutes(app: Hono, world: World) {
  app.get('/orders/:id/payment', c => reply(c, paymentView(world, ownOrder(world, c))))

  app.post('/orders/:id/payment/proof', async c => {
    const order = ownOrder(world, c)
    const sent = await readBody(c, {
      reference: 'أدخل رقم مرجع العملية',
      senderName: 'أدخل اسم المرسل كما يظهر في التحويل',
      proofFileId: 'أرفق سند الدفع',
    })
    const file = files(world).get(sent.proofFileId)
    // Unknown files and files of another person are refused alike, so a proof can only use what
    // the order's owner uploaded.
    if (file?.ownerId !== order.personId) refuse(422, 'FILE_NOT_FOUND', 'ملف السند غير موجود. ارفعه مرة أخرى.')
    // These values are the customer's own statement. A missing amount turns into NaN, which never
    // equals the total, so paymentView would show such a proof as not matching.
    submitProof(world, order, {
      reference: sent.reference,
      senderName: sent.senderName,
      senderIdentifier: textOf(sent.senderIdentifier),
      declaredAmount: Number(sent.declaredAmount),
      declaredCurrency: textOf(sent.currency),
      note: textOf(sent.note),
      file,
    })
    letMove(world, order)
    return reply(c, paymentView(world, order), 201)
  })

  app.post('/orders/:id/payment/retry', async c => {
    const order = ownOrder(world, c)
    const { paymentOptionCode } = await readBody(c)
    // The wallet is the only method taken here; a transfer is paid by sending a proof to the route
    // above.
    if (paymentOptionCode !== 'BRN_WALLET') refuse(422, 'PAYMENT_OPTION_INVALID', 'اختر طريقة دفع متاحة')
    // Paid before letMove, so the order moves on with its payment already handled.
    payFromWallet(world, order)
    letMove(world, order)
    return reply(c, paymentView(world, order))
  })
}

/**
 * Keyed by the order's payment status. A status without an entry shows empty texts, so a new
 * status needs a line here to be explained to the customer.
 */
const results: Record<string, [title: string, message: string]> = {
  PENDING: ['بانتظار التحويل', 'حوّل المبلغ إلى الحساب الظاهر ثم ارفع سند الدفع.'],
  PENDING_COD: ['الدفع عند الاستلام', 'جهّز المبلغ نقدًا عند استلام الطلب.'],
  PENDING_REVIEW: ['السند قيد المراجعة', 'تراجع المالية سند الدفع، وسنخبرك بالنتيجة.'],
  CONFIRMED: ['تم تأكيد الدفع', 'وصل المبلغ إلى المتجر.'],
  PAID: ['تم الدفع', 'تم استلام المبلغ بنجاح.'],
  REJECTED: ['رُفض سند الدفع', 'راجع ملاحظة المالية وارفع سندًا صحيحًا.'],
  REFUNDED: ['تم رد المبلغ', 'أعيد إليك المبلغ كاملًا.'],
  CANCELLED: ['ألغي الدفع', 'لا يلزمك دفع شيء لهذا الطلب.'],
}

const undecided = ['بانتظار ردك على الكميات', 'وافق على الكميات المتاحة أو ارفضها قبل أن تدفع.']
const stopped = ['المتجر موقوف', 'لا تدفع لهذا المتجر الآن. إن كنت قد حوّلت المبلغ فتواصل مع الدعم.']

function paymentView(world: World, order: Order) {
  // While the store is suspended an unpaid order shows no account, so the customer is not led to
  // transfer money to it. Once paidAt is set the account is shown again.
  const isHidden = !order.paidAt && isSuspended(world, order)
  const account = isHidden ? undefined : receivingAccount(world, order)
  const amount = totalOf(order)
  const currency = 'YER'
  // The submitted fields describe the latest proof only and are null before the first one; the
  // full list is under proofs.
  const last = order.proofs.at(-1)
  // The first match wins: a suspended store outranks an open proposal, and that outranks the plain
  // status. A proposal on a paid order is passed over, since its text asks for an answer before
  // paying.
  const [resultTitle, resultMessage] = (isDueToSuspended(world, order)
    ? stopped
    : openProposalOf(order) && !order.paidAt
      ? undecided
      : results[order.paymentStatus]) ?? ['', '']
  // A balance equal to the amount is enough. The order must also still be payable, so a full
  // wallet does not offer payment for a settled order.
  const mayPayFromWallet = canStillPay(world, order) && walletOf(world, order.personId) >= amount
  // Proofs are compared with the order's present total: 9,000 declared for 9,500 gives
  // amountMatches false. Events likewise carry today's total, not an amount of their own, and
  // attempts is always one entry made from the current status.
  return {
    orderNumber: order.number,
    paymentStatus: order.paymentStatus,
    paymentMethod: order.paymentMethod,
    paymentOptionCode: order.paymentOptionCode,
    paymentMethodName: order.accountId ? 'تحويل لحساب المتجر' : null,
    amount,
    currency,
    submittedAmount: last?.declaredAmount ?? null,
    submittedCurrency: last?.declaredCurrency ?? null,
    senderName: last?.senderName ?? null,
    senderIdentifier: last?.senderIdentifier ?? null,
    transactionReference: last?.reference ?? null,
    destination: account
      ? {
          id: String(account.id),
          providerName: account.bankName,
          accountName: account.accountName,
          accountIdentifier: account.accountNumber,
          iban: null,
          currency,
          instructions: null,
        }
      : null,
    resultTitle,
    resultMessage,
    canUploadProof: canSendProof(world, order),
    // An order that is paid in cash on delivery has nothing to correct.
    canRetry: mayPayFromWallet || (canStillPay(world, order) && order.paymentStatus !== 'PENDING_COD'),
    canPayFromWallet: mayPayFromWallet,
    walletBalance: walletOf(world, order.personId),
    instructions: canSendProof(world, order) ? ['حوّل المبلغ كاملًا', 'احتفظ برقم العملية', 'صوّر السند بوضوح'] : [],
    attempts: [{ status: order.paymentStatus, attemptNumber: 1, createdAt: order.createdAt, message: '' }],
    proofs: order.proofs.map(proof => ({
      id: proof.publicId,
      status: proof.status,
      reference: proof.reference,
      fileName: proof.fileName,
      senderName: proof.senderName,
      declaredAmount: proof.declaredAmount,
      declaredCurrency: proof.declaredCurrency,
      amountMatches: proof.declaredAmount === amount,
      currencyMatches: proof.declaredCurrency === currency,
      reviewNote: proof.reviewNote,
      createdAt: proof.createdAt,
    })),
    events: order.paymentEvents.map(({ type, status, reference, at }) => ({
      eventType: type,
      toStatus: status,
      amount,
      currency,
      reference,
      createdAt: at,
    })),
  }
}

/*
 * Shows how an order is paid and takes the two ways of settling it: a proof of a bank transfer, or
 * the customer's wallet. ownOrder first limits each request to the customer's own order.
 * canStillPay and canSendProof decide what is accepted, and paymentView uses the same two tests,
 * so the buttons it allows agree with what the routes take. A sent proof is shared between the
 * order and the merchant's list. After either kind of payment letMove is called and the view is
 * rebuilt from the changed order.
 */
import type { Hono } from 'hono'
import { type Order, totalOf } from '../../orders/order'
import { addProof, letMove } from '../../orders/order-life'
import { walletOf } from '../../orders/wallet'
import { files } from '../../seed/files'
import { findOrganization } from '../../seed/organizations'
import { merchantProofs, paymentAccounts } from '../../seed/subscriptions'
import { readBody, refuse, reply, textOf } from '../../server/reply'
import type { World } from '../../server/world'
import { payFromWallet } from './checkout'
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
    // A file that doesn't exist gives undefined and is refused in the same way as one that belongs
    // to somebody else.
    if (file?.ownerId !== order.personId) refuse(422, 'FILE_NOT_FOUND', 'ملف السند غير موجود. ارفعه مرة أخرى.')
    // A reference may be used again once its proof was rejected, so the customer can correct the
    // rest and resend. While the earlier proof has any other status it counts as a duplicate.
    if (order.proofs.some(one => one.reference === sent.reference && one.status !== 'REJECTED'))
      refuse(409, 'DUPLICATE_REFERENCE', 'أرسلت سندًا بهذا المرجع من قبل')
    // Comes after the duplicate check, so sending the same proof twice is answered as a duplicate
    // even when the order has stopped expecting one.
    if (!canSendProof(order)) refuse(409, 'PROOF_NOT_EXPECTED', 'لا يحتاج هذا الطلب إلى سند دفع الآن')
    addProof(
      order,
      {
        reference: sent.reference,
        senderName: sent.senderName,
        senderIdentifier: textOf(sent.senderIdentifier),
        declaredAmount: Number(sent.declaredAmount),
        declaredCurrency: textOf(sent.currency),
        fileId: file.id,
        fileName: file.fileName,
        note: textOf(sent.note),
      },
      world.now().toISOString(),
    )
    // Opens the file to the store's members, who don't own it but have to look at the proof. An
    // organization that can't be found adds no readers.
    file.readers.push(...(findOrganization(world, order.organizationId)?.members ?? []).map(one => one.personId))
    // addProof put the new proof at the end of the list, so the last one is the one just sent.
    const proof = order.proofs.at(-1)
    // The same object, so that the merchant's list shows what becomes of it.
    if (proof) merchantProofs(world).push(Object.assign(proof, { organizationId: order.organizationId }))
    letMove(world, order)
    return reply(c, paymentView(world, order), 201)
  })

  app.post('/orders/:id/payment/retry', async c => {
    const order = ownOrder(world, c)
    const { paymentOptionCode } = await readBody(c)
    // The wallet is the only option taken here; a new transfer goes through the proof route.
    if (paymentOptionCode !== 'BRN_WALLET') refuse(422, 'PAYMENT_OPTION_INVALID', 'اختر طريقة دفع متاحة')
    if (!canStillPay(order)) refuse(409, 'ALREADY_PAID', 'لا يوجد مبلغ مستحق على هذا الطلب')
    payFromWallet(world, order)
    // Changed only after payFromWallet has returned, so a payment that throws leaves the order
    // with its earlier method.
    order.paymentMethod = order.paymentOptionCode = 'BRN_WALLET'
    // Without an account canSendProof turns false, and the view no longer shows a transfer
    // destination.
    order.accountId = null
    letMove(world, order)
    return reply(c, paymentView(world, order))
  })
}

const isOpen = ({ status }: Order) => !['CANCELLED', 'REJECTED', 'DELIVERED', 'COMPLETED'].includes(status)
/**
 * The order must be open and its payment unsettled. REJECTED is in both lists with different
 * meanings: as an order status it closes the order, as a payment status it lets the customer try
 * again. PENDING_REVIEW is left out, so nothing can be paid while a proof is being looked at.
 */
const canStillPay = (order: Order) =>
  isOpen(order) && ['PENDING', 'PENDING_COD', 'REJECTED', 'FAILED'].includes(order.paymentStatus)
/**
 * A transfer needs an account to go to. An order in PENDING_COD without one can still be paid from
 * the wallet, but takes no proof.
 */
const canSendProof = (order: Order) => canStillPay(order) && order.accountId !== null

/**
 * Title and message by payment status. A status without an entry gets two empty texts in the view.
 */
const results: Record<string, [title: string, message: string]> = {
  PENDING: ['بانتظار التحويل', 'حوّل المبلغ إلى الحساب الظاهر ثم ارفع سند الدفع.'],
  PENDING_COD: ['الدفع عند الاستلام', 'جهّز المبلغ نقدًا عند استلام الطلب.'],
  PENDING_REVIEW: ['السند قيد المراجعة', 'يراجع المتجر سند الدفع، وسنخبرك بالنتيجة.'],
  CONFIRMED: ['تم تأكيد الدفع', 'وصل المبلغ إلى المتجر.'],
  PAID: ['تم الدفع', 'تم استلام المبلغ بنجاح.'],
  REJECTED: ['رُفض سند الدفع', 'راجع ملاحظة المتجر وارفع سندًا صحيحًا.'],
  REFUNDED: ['تم رد المبلغ', 'أعيد المبلغ إلى محفظتك في برنتوفا.'],
  CANCELLED: ['ألغي الدفع', 'لا يلزمك دفع شيء لهذا الطلب.'],
}

/**
 * Builds the whole payment screen from the order as it stands. The submitted fields come from the
 * latest proof and are null before the first. The single attempt and the amounts of the events are
 * derived from the present status and total, not from a stored record, so they change with the
 * order. A proof matches only on exact equality: with a total of 12000, a declared 11500 gives
 * amountMatches false.
 */
function paymentView(world: World, order: Order) {
  // No match, as when accountId is null, leaves both the method name and the destination null.
  const account = paymentAccounts(world).find(one => one.id === order.accountId)
  const amount = totalOf(order)
  const currency = 'YER'
  const last = order.proofs.at(-1)
  const [resultTitle, resultMessage] = results[order.paymentStatus] ?? ['', '']
  return {
    orderNumber: order.number,
    paymentStatus: order.paymentStatus,
    paymentMethod: order.paymentMethod,
    paymentOptionCode: order.paymentOptionCode,
    paymentMethodName: account ? 'تحويل لحساب المتجر' : null,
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
    canUploadProof: canSendProof(order),
    canRetry: canStillPay(order),
    canPayFromWallet: canStillPay(order) && walletOf(world, order.personId) >= amount,
    walletBalance: walletOf(world, order.personId),
    instructions: canSendProof(order) ? ['حوّل المبلغ كاملًا', 'احتفظ برقم العملية', 'صوّر السند بوضوح'] : [],
    attempts: [{ status: order.paymentStatus, attemptNumber: 1, createdAt: order.createdAt, message: '' }],
    proofs: order.proofs.map(proof => ({
      id: proof.id,
      status: proof.status,
      reference: proof.reference,
      fileName: proof.fileName,
      senderName: proof.senderName,
      declaredAmount: proof.declaredAmount,
      declaredCurrency: proof.declaredCurrency,
      amountMatches: proof.declaredAmount === amount,
      currencyMatches: proof.declaredCurrency === currency,
      reviewNote: proof.reviewNote,
      createdAt: proof.at,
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

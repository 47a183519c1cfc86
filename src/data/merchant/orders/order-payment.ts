import { firstAmount, firstDate, firstMap, firstRead, firstText, type JsonMap } from '@/core/read/read'
import { cleanText } from '@/core/read/records'
import { methodName } from '@/data/payments/method-name'

/** A transfer receipt that the customer uploaded. */
export type MerchantOrderPaymentProofModel = ReturnType<typeof readProof>

function readProof(sent: JsonMap) {
  const proof = {
    ...sent,
    destination: firstMap(sent, 'destination', 'paymentDestination'),
    file: firstMap(sent, 'file', 'receipt', 'document', 'attachment'),
  }
  const urlKeys = ['fileUrl', 'viewUrl', 'file_view_url', 'url', 'file.fileUrl', 'file.viewUrl', 'file.url']
  return {
    id: firstText(proof, 'id', 'publicId'),
    reference: firstText(proof, 'reference', 'referenceNumber', 'transactionReference', 'transferReference'),
    status: (firstText(proof, 'status', 'reviewStatus') || 'PENDING').toUpperCase(),
    amount: firstAmount(proof, 'amount', 'paidAmount'),
    currency: firstText(proof, 'currency', 'currencyCode') || 'YER',
    senderName: firstText(proof, 'senderName'),
    senderIdentifier: firstText(proof, 'senderIdentifier', 'senderPhone'),
    providerName: firstText(proof, 'providerName', 'destination.providerName', 'destination.bankName'),
    fileName: firstText(proof, 'fileName', 'file.fileName', 'file.name'),
    fileUrl: firstText(proof, ...urlKeys),
    fileDataUrl: firstText(proof, 'fileDataUrl', 'fileContentBase64', 'file.fileDataUrl'),
    downloadUrl: firstText(proof, 'downloadUrl', 'file_download_url', 'file.downloadUrl'),
    createdAt: firstDate(proof, 'createdAt', 'submittedAt'),
  }
}

export const MerchantOrderPaymentProofModel = { fromMap: readProof }

/** The store's account that receives a transfer. */
export type MerchantOrderPaymentDestinationModel = ReturnType<typeof readDestination>

function readDestination(order: JsonMap, meta: JsonMap, payment: JsonMap, proofs: MerchantOrderPaymentProofModel[]) {
  const sources = {
    to: firstMap({ order, payment }, 'order.paymentDestination', 'payment.destination', 'payment.paymentDestination'),
    meta,
    payment,
    proofProvider: proofs.find(proof => proof.providerName.trim())?.providerName,
  }
  const named = (...keys: string[]) => firstRead(sources, keys, cleanText) ?? ''
  const account = 'meta.merchant_receiving_account'
  const providerName = named(
    'to.providerName',
    'to.bankName',
    `${account}_provider`,
    'payment.providerName',
    'proofProvider',
  )
  const accountIdentifier = named('to.accountIdentifier', 'to.accountNumber', 'to.iban', `${account}_number`)
  return {
    id: named('to.id', 'to.bankAccountId', 'meta.payment_destination_id', `${account}_id`),
    providerName,
    accountName: named('to.accountName', `${account}_name`),
    accountIdentifier,
    accountType: named('to.accountType', 'to.type', 'payment.method').toUpperCase(),
    governorate: named('to.governorate', 'to.governorateName'),
    /** Empty when the account is not known. */
    compactLabel: [providerName, accountIdentifier].filter(Boolean).join(' • '),
  }
}

export const MerchantOrderPaymentDestinationModel = { fromSources: readDestination }

/** "UNPAID" and "NOT_APPROVED" hold an approving word and say the opposite. */
const approvalsIn = (status: string) =>
  [...status.matchAll(/(UN|DIS|NOT)?[_ -]?(APPROVED|CONFIRMED|PAID|VERIFIED)/g)]
    .filter(([, denial]) => !denial)
    .map(([, , word]) => word)

const isRefused = (status: string) => /REJECTED|FAILED/.test(status)

export function proofStatusLook(status: string) {
  if (approvalsIn(status).some(word => word !== 'VERIFIED')) return { label: 'معتمد', tone: 'success' } as const
  if (isRefused(status)) return { label: 'مرفوض', tone: 'error' } as const
  return { label: status.includes('REVIEW') ? 'قيد المراجعة' : 'بانتظار الإدارة', tone: 'info' } as const
}

interface PaymentFacts {
  needsDelivery: boolean
  paymentMethod: string
  paymentStatus: string
  customerNote: string | null
  paymentProofs: MerchantOrderPaymentProofModel[]
  paymentDestination: MerchantOrderPaymentDestinationModel
}

/** The checkout writes how the money is collected into the customer's note, in a line that begins so. */
const collectionMark = 'طريقة التحصيل عند الاستلام:'

/**
 * How an order's money is collected, and what the merchant must see of it before accepting. What depends on the account
 * or the proofs is worked out when it is asked for: most orders of a long list never are.
 */
export function paymentRules(order: PaymentFacts) {
  const { paymentMethod: method, needsDelivery } = order
  const note = order.customerNote ?? ''
  const isCashOnDelivery = ['CASH_ON_DELIVERY', 'COD'].includes(method) || (method.includes('CASH') && needsDelivery)
  const isCashOnPickup = ['CASH_ON_PICKUP', 'CASH'].includes(method) || (method.includes('CASH') && !needsDelivery)
  const isCashPayment = isCashOnDelivery || isCashOnPickup
  const isPayAtReceipt = isCashPayment || order.paymentStatus.trim() === 'PENDING_COD'
  const notesTransfer = note.includes(`${collectionMark} تحويل`) || note.includes('تحويل بنكي أو محفظة وقت الاستلام')
  const usesAccount = () => isPayAtReceipt && (notesTransfer || order.paymentDestination.compactLabel !== '')
  const lines = note.split('\n').map(line => line.trim())
  const receiptCollectionNote = lines.find(line => line.startsWith(collectionMark)) ?? ''

  function label() {
    if (!isPayAtReceipt) return advanceLabels.get(method.trim()) ?? (methodName(method) || 'غير محدد')
    if (!usesAccount()) return needsDelivery ? 'نقدًا للموصل عند التوصيل' : 'نقدًا في الفرع'
    const place = needsDelivery ? 'عند التوصيل' : 'عند الاستلام من الفرع'
    const { providerName } = order.paymentDestination
    return providerName ? `تحويل عبر ${providerName} ${place}` : `تحويل بنكي/محفظة ${place}`
  }

  function description() {
    if (!isPayAtReceipt) return 'يتطلب هذا الطلب مراجعة التحويل وسند الدفع قبل اعتماد حالة الدفع.'
    if (!usesAccount()) {
      return needsDelivery
        ? 'يستلم الموصل المبلغ نقدًا من العميل وقت تسليم الطلب.'
        : 'يستلم موظف الفرع المبلغ نقدًا وقت تسليم الطلب للعميل.'
    }
    const { compactLabel } = order.paymentDestination
    if (!compactLabel && receiptCollectionNote)
      return `${receiptCollectionNote} ثم يؤكد الموظف أو الموصل استلام المبلغ.`
    const moment = needsDelivery ? 'وقت التوصيل' : 'وقت الاستلام من الفرع'
    return `يحوّل العميل المبلغ إلى ${compactLabel || 'حساب المتجر'} ${moment}، ثم يؤكد الموظف أو الموصل استلامه.`
  }

  return {
    isCashOnDelivery,
    isCashOnPickup,
    isCashPayment,
    isPayAtReceipt,
    get usesAccountAtReceipt() {
      return usesAccount()
    },
    receiptCollectionNote,
    requiresPaymentProof:
      !isPayAtReceipt &&
      !/COD|CASH|PICKUP|BRN_WALLET/.test(method) &&
      /BANK|WALLET|TRANSFER|ONLINE|MANUAL|MOBILE_MONEY/.test(method),
    get hasPaymentProof() {
      return order.paymentProofs.length > 0
    },
    get hasProofFile() {
      return order.paymentProofs.some(proof => (proof.fileUrl + proof.downloadUrl + proof.fileDataUrl).trim())
    },
    get areProofsRefused() {
      return order.paymentProofs.length > 0 && order.paymentProofs.every(proof => isRefused(proof.status))
    },
    get hasApprovedPaymentProof() {
      return order.paymentProofs.some(proof => approvalsIn(proof.status).length > 0)
    },
    get paymentCollectionLabel() {
      return label()
    },
    get paymentCollectionDescription() {
      return description()
    },
  }
}

const advanceLabels = new Map<string, string>([
  ...['BANK_TRANSFER', 'TRANSFER', 'MANUAL_TRANSFER'].map(method => [method, 'تحويل بنكي مسبق'] as const),
  ...['WALLET', 'LOCAL_WALLET', 'E_WALLET', 'MOBILE_MONEY'].map(method => [method, 'تحويل مسبق عبر محفظة'] as const),
  ['BRN_WALLET', 'محفظة برنتوفا'],
])

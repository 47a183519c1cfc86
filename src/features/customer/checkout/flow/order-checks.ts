import { quoteExpired } from '@/data/cart/checkout/checkout-models'
import type { OrderChoice } from '@/data/cart/checkout/order-placement'
import { isOnMap } from '@/data/profile/customer-address'
import { accountsUnread, addressesUnread, deliveryUnavailable } from './checkout-errors'
import type { CheckoutData, CheckoutState } from './checkout-state'
import { areChangesAccepted, changeSincePaid, choicesKey, isPriced, replacedAccount, senderOf } from './checkout-state'
import { selectionsFor, wantsDelivery } from './fulfillment'
import {
  awaitsAccount,
  collectionNote,
  destinationOf,
  paymentMethod,
  requiresProof,
  selectedOption,
} from './payment-choice'

/** The part of the page where something is missing. */
export type CheckoutSection = 'address' | 'payment' | 'proof' | 'terms' | 'changes'

interface OrderProblem {
  text: string
  at?: CheckoutSection
  /** The quote cannot become an order any more. */
  isOver?: true
}

export const oneStoreOnly = 'التحويل بالسند متاح لطلب متجر واحد في كل مرة حتى تتم مطابقة الحساب والمبلغ بدقة.'

const speaksOf = (word: string) => (change: { type: string }) => change.type.toUpperCase().includes(word)
export const isAboutStock = speaksOf('STOCK')
export const isAboutPrice = speaksOf('PRICE')

/** What keeps the order from being placed, however it is paid. */
function goodsProblem(data: CheckoutData, state: CheckoutState): OrderProblem | null {
  const { preview, address } = data
  if (!preview.merchants.some(one => one.items.length)) return { text: 'السلة فارغة ولا يمكن تأكيد الطلب' }
  if (preview.changes.some(isAboutStock)) {
    return { text: 'تغير المخزون. ارجع إلى السلة وعدّل الكمية قبل تأكيد الطلب.', at: 'changes' }
  }
  if (wantsDelivery(state.fulfillments)) {
    if (data.addressesFailed) return { text: addressesUnread }
    if (!address) return { text: 'اختر عنوان توصيل واضح قبل تأكيد الطلب', at: 'address' }
    if (!isOnMap(address)) {
      const text = 'عنوان التوصيل غير محدد على الخريطة. افتح العنوان وحدد موقعك أولًا.'
      return { text, at: 'address' }
    }
    if (!data.hasAddress) return { text: deliveryUnavailable, at: 'address' }
  }
  if (!preview.checkoutToken || quoteExpired(preview) || !isPriced(data, state)) {
    return { text: 'انتهت معاينة الطلب، حدّث الملخص قبل التأكيد', isOver: true }
  }
  if (preview.requiresChangesAcceptance && !areChangesAccepted(data, state)) {
    return { text: 'راجع تغييرات السعر أو المخزون ووافق عليها', at: 'changes' }
  }
  return state.acceptedTerms ? null : { text: 'يجب الموافقة على الشروط وسياسة الإرجاع قبل تأكيد الطلب', at: 'terms' }
}

/** What keeps the order from being placed, if anything does. */
export function orderProblem(data: CheckoutData, state: CheckoutState): OrderProblem | null {
  const { paymentOptions, merchants } = data.preview
  const problem = goodsProblem(data, state)
  if (problem) return problem
  if (awaitsAccount(data.preview, state)) {
    return { text: merchants.length > 1 ? oneStoreOnly : accountsUnread, at: 'payment' }
  }
  const option = selectedOption(paymentOptions, state)
  if (!option?.available) return { text: option?.unavailableReason || 'اختر طريقة دفع متاحة', at: 'payment' }
  if (requiresProof(paymentOptions, state)) {
    if (merchants.length > 1) return { text: oneStoreOnly, at: 'payment' }
    const missing = Object.values(missingInProof(data, state)).find(Boolean)
    const text = missing || (changeSincePaid(data, state) > 0 && remainderUnpaid)
    if (text) return { text, at: 'proof' }
  }
  return null
}

/**
 * Why nobody should transfer money for it now: an account is shown only beside an order that can be placed. `refusal` is
 * why the server gives no newer price.
 */
export function transferProblem(data: CheckoutData, state: CheckoutState, refusal = ''): OrderProblem | null {
  if (data.preview.merchants.length > 1) return { text: oneStoreOnly }
  return refusal ? { text: refusal, isOver: true } : goodsProblem(data, state)
}

/** What must still be told of the transfer, by field, in the order of the form. */
export function missingInProof(data: CheckoutData, state: CheckoutState) {
  const { name, identifier } = senderOf(data, state)
  return {
    reference: state.reference.trim() ? '' : 'أدخل رقم عملية التحويل كما يظهر في السند',
    senderName: name.trim() ? '' : 'أدخل اسم العميل الذي تم التحويل منه',
    senderIdentifier: identifier.trim() ? '' : 'أدخل رقم الهاتف أو الحساب الذي تم التحويل منه',
    receipt: state.receipt ? '' : 'أرفق صورة سند الدفع أو ملف PDF قبل تأكيد الطلب',
  }
}

const remainderUnpaid = 'تغيّر المبلغ بعد إرفاق السند. حوّل الباقي وأرفق السندين معًا في صورة واحدة أو ملف PDF.'

/** The order exactly as the quote has it. */
export function orderChoice(data: CheckoutData, state: CheckoutState): OrderChoice {
  const { preview, fulfillments, address } = data
  const { paymentOptions } = preview
  const delivers = wantsDelivery(fulfillments)
  const option = selectedOption(paymentOptions, state)
  return {
    fulfillmentMethod: delivers ? 'delivery' : 'pickup',
    providerSelections: selectionsFor(preview.merchants, fulfillments, data.hasAddress),
    addressId: address?.checkoutAddressId,
    customerAddressId: address?.id,
    cityId: data.cityId,
    districtId: data.districtId,
    couponCode: data.couponCode,
    paymentMethod: paymentMethod(paymentOptions, state, delivers),
    paymentOptionCode: state.paymentCode,
    paymentDestinationId: state.timing === 'PREPAID' ? destinationOf(option)?.id : null,
    acceptedTerms: state.acceptedTerms,
    acceptedCheckoutChanges: areChangesAccepted(data, state),
    customerNote: [
      address && `العنوان: ${address.label} - ${address.fullAddress}`,
      address?.deliveryNotes.trim() && `ملاحظات العنوان: ${address.deliveryNotes}`,
      collectionNote(paymentOptions, state, delivers, replacedAccount(data, state)),
      state.note,
    ]
      .filter(line => line?.trim())
      .join('\n'),
    choices: choicesKey(state),
    destination: delivers && address ? `التوصيل إلى: ${address.label} - ${address.fullAddress}` : 'الاستلام من الفرع',
  }
}

import { ApiException } from '@/core/http/api-exception'

const saying = (pattern: RegExp) => (error: unknown) =>
  error instanceof ApiException && error.statusCode === 400 && pattern.test(error.message.toLowerCase())

const belowMinimum = /coupon_min_order|الحد ال[أا]دنى/
const expired = /expired|منتهي/

export const isAddressMissing = saying(/delivery_address_required|عنوان التوصيل|اختر عنوان/)
export const isDeliveryUnsupported = saying(/branch_delivery_not_supported|لا يدعم التوصيل|التوصيل غير متاح/)
/** Ask only when a coupon was sent: the server uses the same words for quantities and addresses. */
export const isCouponRefused = saying(/coupon|كوبون|الحد ال[أا]دنى|منتهي|غير صالح/)

/** The server said no to the price itself. A lost line, a time-out or a 5xx says nothing of the last one. */
export function isRefusal(error: unknown) {
  const { cause } = error instanceof Error ? error : {}
  if (!(cause instanceof ApiException)) return Boolean(error)
  const { statusCode = 0 } = cause
  return statusCode >= 400 && statusCode < 500 && ![408, 429].includes(statusCode)
}

export const addressesUnread = 'تعذر تحميل عناوينك المحفوظة. أعد المحاولة، أو اختر الاستلام من الفرع.'
export const accountsUnread = 'لم تصل حسابات المتجر بعد. أكد طلبك عندما تظهر.'
export const branchDeliversNothing = 'الفرع المحدد لا يدعم التوصيل. اختر الاستلام من الفرع أو اختر فرعًا يدعم التوصيل.'
export const deliveryUnavailable = 'التوصيل غير متاح إلى هذا العنوان. اختر عنوانًا آخر أو الاستلام من الفرع.'

/** Why the order is shown without its coupon. */
export function couponProblem(error: unknown) {
  if (!(error instanceof ApiException)) return 'تعذر تطبيق الكوبون على السلة الحالية.'
  const said = error.message.trim()
  if (belowMinimum.test(said.toLowerCase())) {
    return 'لم يُطبق الكوبون لأن قيمة السلة أقل من الحد الأدنى المطلوب. تم عرض الطلب بدون الخصم ويمكنك إضافة منتجات ثم المحاولة مجددًا.'
  }
  if (expired.test(said.toLowerCase())) return 'انتهت صلاحية الكوبون. تم عرض الطلب بدون الخصم.'
  // A code such as COUPON_USAGE_LIMIT tells people nothing.
  return /[\u0600-\u06FF]/.test(said)
    ? `${said}. تم عرض الطلب بدون الخصم.`
    : 'لا يمكن تطبيق هذا الكوبون على السلة الحالية. تم عرضه بدون الخصم.'
}

/** What went wrong, in the checkout's own words. */
export function checkoutProblem(error: unknown, couponCode: string | null) {
  if (isDeliveryUnsupported(error)) {
    return /العنوان/.test((error as ApiException).message) ? deliveryUnavailable : branchDeliversNothing
  }
  if (isAddressMissing(error)) return 'اختر عنوان التوصيل أولًا من صفحة العناوين، ثم ارجع لإتمام الدفع.'
  if (couponCode && isCouponRefused(error)) return couponProblem(error)
  if (!(error instanceof ApiException)) return 'تعذر تجهيز الدفع حاليًا. تأكد من الاتصال ثم جرّب مرة أخرى.'
  if (/paymentprovider|merchant_transfer/.test(error.message.toLowerCase())) {
    return 'طريقة التحويل هذه غير متاحة الآن. اختر طريقة دفع أخرى.'
  }
  return error.userMessage
}

import type { SnackTone } from '@/ui/feedback/snack'

/** What the customer is told once there is an order. */
export const orderNews = {
  placed: ['تم إنشاء الطلب بنجاح', 'success'],
  placedSeveral: ['تم إنشاء الطلب بنجاح. لكل متجر طلبه ومبلغه في «طلباتي».', 'success'],
  foundAgain: ['تم إنشاء الطلب بنجاح كما أُرسل قبل انقطاع الاتصال', 'success'],
  foundSeveral: ['تم إنشاء طلباتك كما أُرسلت قبل انقطاع الاتصال. لكل متجر طلبه ومبلغه في «طلباتي».', 'success'],
  notAsChosen: [
    'وصل طلبك السابق قبل انقطاع الاتصال، وهو قائم كما أُرسل دون تعديلاتك الأخيرة. راجع تفاصيله وطريقة دفعه.',
    'danger',
  ],
  proofSent: ['تم إنشاء الطلب وإرسال سند الدفع للتاجر للمراجعة', 'success'],
  proofOwed: ['تم إنشاء الطلب، لكن تعذر إرسال السند. افتح صفحة الدفع وأعد رفعه دون إنشاء طلب جديد.', 'danger'],
  proofUnknown: [
    'تم إنشاء الطلب، وانقطع الاتصال قبل أن نعرف هل وصل السند. تحقق في صفحة الدفع قبل إعادة رفعه، ولا تحوّل المبلغ مرة أخرى.',
    'neutral',
  ],
  earlierOrder: ['طلبك السابق وصل قبل انقطاع الاتصال وتجده في طلباتي. هذه السلة لم تُطلب بعد.', 'neutral'],
  earlierOrderWithoutProof: [
    'طلبك السابق وصل قبل انقطاع الاتصال دون سند الدفع؛ افتحه من طلباتي وارفع السند. هذه السلة لم تُطلب بعد.',
    'danger',
  ],
} satisfies Record<string, [string, SnackTone]>

export type OrderNews = keyof typeof orderNews

import { formatMoney } from '@/core/format/number'
import { type Labels, lookUp } from '@/core/texts/labels'
import { formatDate } from '@/core/time/time'

const labelled = (labels: Labels) => (code: string) => lookUp(labels, code) ?? code

export const orderStatusLabel = labelled({
  DRAFT: 'مفتوح للاستقبال',
  INSPECTION: 'قيد الفحص',
  DIAGNOSIS: 'قيد التشخيص',
  AWAITING_APPROVAL: 'بانتظار الموافقة',
  APPROVED: 'معتمد وجاهز للتنفيذ',
  IN_PROGRESS: 'قيد التنفيذ',
  QUALITY_CHECK: 'اجتاز فحص الجودة',
  READY_FOR_DELIVERY: 'جاهز للتسليم',
  DELIVERED: 'تم التسليم',
  CANCELLED: 'ملغي',
})

export const estimateStatus = labelled({
  DRAFT: 'مسودة',
  SENT: 'بانتظار العميل',
  APPROVED: 'معتمد',
  REJECTED: 'مرفوض',
  SUPERSEDED: 'استُبدل بإصدار أحدث',
})

export const partSource = labelled({
  WORKSHOP_INVENTORY: 'مخزون الورشة',
  CUSTOMER_SUPPLIED: 'مقدم من العميل',
  EXTERNAL_PURCHASE: 'شراء خارجي',
  MERCHANT_ORDER: 'طلب من تاجر',
})

export const mediaType = labelled({
  BEFORE: 'قبل الصيانة',
  DIAGNOSIS: 'التشخيص',
  AFTER: 'بعد الصيانة',
  TEST: 'الاختبار',
  DELIVERY: 'التسليم',
})

const eventLabel = labelled({
  ORDER_OPENED: 'فتح أمر الصيانة',
  INSPECTION_SAVED: 'الفحص الأولي',
  DIAGNOSIS_SAVED: 'التشخيص',
  ESTIMATE_CREATED: 'إنشاء تقدير',
  ESTIMATE_SENT: 'إرسال التقدير للعميل',
  ESTIMATE_APPROVED: 'اعتماد التقدير',
  ESTIMATE_REJECTED: 'رفض التقدير',
  TECHNICIANS_ASSIGNED: 'إسناد الفنيين',
  WORK_STARTED: 'بدء التنفيذ',
  PROGRESS_UPDATED: 'تحديث التنفيذ',
  PARTS_ISSUED: 'صرف قطع',
  PARTS_RETURNED: 'إرجاع قطع',
  MEDIA_ADDED: 'إضافة صور',
  QUALITY_PASSED: 'اجتاز فحص الجودة',
  QUALITY_FAILED: 'لم يجتز فحص الجودة',
  READY_FOR_DELIVERY: 'جاهز للتسليم',
  PAYMENT_RECORDED: 'تسجيل دفعة',
  DELIVERY_OTP_ISSUED: 'إرسال رمز التسليم',
  VEHICLE_DELIVERED: 'تسليم السيارة',
  ORDER_RATED: 'تقييم العميل',
  ORDER_CANCELLED: 'إلغاء الأمر',
  WARRANTY_REOPENED: 'فتح إعادة صيانة ضمن الضمان',
  REWORK_CLOSED: 'إغلاق إعادة الصيانة',
})

export const timelineLabel = (code: string) => eventLabel(code).replaceAll('_', ' ')

/** 4000 YER, 1500.30 YER */
export const repairMoney = (amount: number, currency = 'YER') => formatMoney(amount, currency, { decimals: 2 })

export const dateLabel = (moment: Date | null) => (moment ? formatDate(moment, 'yyyy/MM/dd HH:mm') : '—')

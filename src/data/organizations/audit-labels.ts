const wordsOf = (words: Record<string, string>) => new Map(Object.entries(words))

const verbs = wordsOf({
  CREATE: 'إضافة',
  UPDATE: 'تعديل',
  DELETE: 'حذف',
  APPROVE: 'اعتماد',
  REJECT: 'رفض',
  CONFIRM: 'تأكيد',
  CANCEL: 'إلغاء',
  ADJUST: 'تعديل كمية',
  TRANSFER: 'تحويل',
  RECEIVE: 'استلام',
  REFUND: 'استرداد مبلغ',
  REPLY: 'الرد على',
  RESOLVE: 'حل',
  ACCEPT: 'قبول',
  RESTORE: 'استعادة',
  REOPEN: 'إعادة فتح',
  RESCHEDULE: 'تغيير موعد',
  SET_SERVICE_LOCATION: 'تحديد مكان',
  CHECK_IN: 'تسجيل وصول عميل',
  NO_SHOW: 'تسجيل غياب عميل',
  DEPART: 'توجه إلى عميل',
  ARRIVE: 'وصول إلى عميل',
  FROM_BOOKING: 'فتح',
  INSPECTION: 'فحص',
  DIAGNOSIS: 'تشخيص',
  SEND: 'إرسال',
  START: 'بدء',
  PROGRESS: 'تحديث تنفيذ',
  MEDIA: 'إضافة صور إلى',
  QUALITY_CHECK: 'فحص جودة',
  READY_FOR_DELIVERY: 'إصدار فاتورة',
  DELIVERY_OTP: 'إرسال رمز تسليم',
  DELIVER: 'تسليم سيارة',
  RECORD_PAYMENT: 'تسجيل دفعة على',
  CLOSE_REWORK: 'إغلاق إعادة صيانة',
})

const details = wordsOf({
  STATUS: 'حالة',
  PRICE: 'سعر',
  QUANTITY: 'كمية',
  PERMISSIONS: 'صلاحيات',
  BRANCH_ACCESS: 'فروع',
  BUSINESS_HOURS: 'ساعات عمل',
  CLOSURE: 'إغلاق',
  LOCATION: 'موقع',
  ASSIGN: 'إسناد',
  RESCHEDULE: 'موعد',
  SCHEDULE: 'جدول',
  REORDER_LEVEL: 'حد تنبيه',
  REPLY: 'الرد على',
})

const things = wordsOf({
  LISTING: 'منتج',
  PRODUCT: 'منتج',
  INVENTORY: 'المخزون',
  ORDER: 'طلب',
  SHIPMENT: 'شحنة',
  DRIVER: 'موصل',
  EMPLOYEE: 'موظف',
  BRANCH: 'فرع',
  ORGANIZATION: 'المتجر',
  STORE: 'المتجر',
  COUPON: 'كوبون',
  RETURN: 'مرتجع',
  DISPUTE: 'نزاع',
  REVIEW: 'تقييم',
  BANK_ACCOUNT: 'حساب بنكي',
  PAYMENT_ACCOUNT: 'حساب دفع',
  VERIFICATION: 'طلب توثيق',
  SUBSCRIPTION: 'اشتراك',
  SERVICE: 'خدمة',
  TECHNICIAN: 'فني',
  LEAVE: 'إجازة',
  SETTING: 'إعدادات',
  HOUR: 'ساعات العمل',
  BOOKING_SLOT: 'موعد متاح',
  BOOKING: 'حجز',
  APPOINTMENT: 'حجز',
  MAINTENANCE_ORDER: 'أمر صيانة',
  ESTIMATE: 'تقدير',
  ASSIGNMENT: 'إسناد فنيين',
  WARRANTY: 'ضمان',
  ITEM: 'صنف',
  MOVEMENT: 'حركة مخزون',
  CHAT: 'محادثة',
  MESSAGE: 'رسالة',
})

const startOf = (code: string, words: Map<string, string>) =>
  [...words.keys()].find(word => `${code}_`.startsWith(`${word}_`)) ?? ''

/** `own` is what the organisation itself is called, where it is not a store. */
export const auditEntityLabel = (code: string, own?: string) =>
  (code === 'ORGANIZATION' && own) || (things.get(code) ?? code)

/** UPDATE_LISTING_STATUS is "تعديل حالة منتج". A code with a word that we do not know stays as it is. */
export function auditActionLabel(code: string, own?: string) {
  const verb = startOf(code, verbs)
  const rest = code.slice(verb.length + 1)
  const thing = startOf(rest, things)
  const detail = rest.slice(thing.length + 1)
  const said = [verbs.get(verb), ...(detail ? [details.get(detail)] : []), auditEntityLabel(thing, own)]
  return said.every(Boolean) ? said.join(' ') : code
}

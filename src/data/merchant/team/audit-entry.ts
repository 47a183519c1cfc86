import { firstText, type JsonMap, toDate } from '@/core/read/read'
import { formatDate } from '@/core/time/time'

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
})

/** UPDATE_LISTING_STATUS is "تعديل حالة منتج". A code with a word that we do not know stays as it is. */
function actionLabel(code: string) {
  const [verb = '', ...words] = code.split('_')
  const rest = words.join('_')
  const thing = [...things.keys()].find(name => rest === name || rest.startsWith(`${name}_`)) ?? ''
  const detail = rest.slice(thing.length + 1)
  const said = [verbs.get(verb), ...(detail ? [details.get(detail)] : []), things.get(thing)]
  return said.every(Boolean) ? said.join(' ') : code
}

export type StoreAuditEntry = ReturnType<typeof readEntry>

function readEntry(entry: JsonMap, position: number) {
  const entity = firstText(entry, 'entity_type', 'entity')
  const time = firstText(entry, 'created_at', 'processed_at')
  const date = toDate(time)
  return {
    position,
    action: actionLabel(firstText(entry, 'action_code', 'action')) || 'عملية',
    entity: things.get(entity) ?? entity,
    actor: firstText(entry, 'actor_name', 'username', 'actor_user_id'),
    time: date ? formatDate(date, 'yyyy-MM-dd HH:mm') : time,
  }
}

export const StoreAuditEntry = { fromMap: readEntry }

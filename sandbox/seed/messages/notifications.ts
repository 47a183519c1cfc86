/*
 * Turns short rows, grouped by cast member, into notifications. The groups are merged into one
 * list, sorted by age and only then numbered, so a higher number means a newer or equally old
 * notification across all people. Creation time, read state and priority are derived from the
 * row's age and event key. Numbers in a row's data refer to records seeded elsewhere and have to
 * be kept in step by hand.
 */
import type { Notification, NotificationCategory } from '../../records/notifications'
import { fromNow, minutes, type World } from '../../server/world'
import { type CastName, castId } from '../people'

/**
 * The age comes first because the sort reads it by position. Hours may be fractions, and data may
 * be left out.
 */
type Seed = [
  hoursAgo: number,
  category: NotificationCategory,
  eventKey: string,
  title: string,
  body: string,
  data?: Notification['data'],
]

/** What is older than a day has been read. */
const seeds: Partial<Record<CastName, Seed[]>> = {
  customer: [
    [0.4, 'CHAT', 'CHAT_MESSAGE', 'رسالة جديدة من الموصل', 'أصل خلال ربع ساعة.', { conversation_id: 401 }],
    [
      2,
      'PAYMENT',
      'ORDER_PAYMENT_REJECTED',
      'لم يُقبل سند التحويل',
      'أرسل سندًا واضحًا للطلب BR-7096.',
      { order_id: 7096 },
    ],
    [4.5, 'SUPPORT', 'SUPPORT_TICKET_UPDATED', 'رد جديد على TK-618', 'أرسل رقم الحوالة.', { ticket_id: 618 }],
    [10, 'ORDER', 'ORDER_SHIPPED', 'طلبك في الطريق', 'خرج الطلب BR-7091 للتوصيل.', { order_id: 7091 }],
    [26, 'ORDER', 'ORDER_DELIVERED', 'تم تسليم طلبك', 'أكد استلام الطلب BR-7088.', { order_id: 7088 }],
    [72, 'SECURITY', 'DEVICE_TRUSTED', 'دخول من جهاز جديد', 'تم الدخول إلى حسابك من هاتف المحل.'],
    [100, 'PROMOTION', 'COUPON_AVAILABLE', 'كوبون جديد بانتظارك', 'استخدمه في طلبك القادم.'],
    [264, 'WALLET', 'WALLET_REFUNDED', 'أضيف مبلغ إلى محفظتك', 'استرجاع 16,500 ريال عن طلب ملغي.'],
  ],
  merchantOwner: [
    [0.3, 'ORDER', 'ORDER_CREATED', 'طلب جديد', 'الطلب BR-7100 بانتظار قبولك.', { order_id: 7100 }],
    [1, 'CHAT', 'CHAT_MESSAGE', 'رسالة جديدة من صالح القباطي', 'وكم الضمان عليها؟', { conversation_id: 405 }],
    [9, 'INVENTORY', 'LOW_STOCK', 'مخزون منخفض', 'بعض القطع قاربت على النفاد.'],
    [70, 'REVIEW', 'REVIEW_CREATED', 'تقييم جديد', 'قيّم أحد العملاء متجرك.'],
    [170, 'PAYMENT', 'PAYMENT_SETTLED', 'تم تحويل مستحقاتك', 'راجع تفاصيل التسوية في المدفوعات.'],
  ],
  filterStoreOwner: [[20, 'SUBSCRIPTION', 'SUBSCRIPTION_EXPIRING', 'اشتراكك ينتهي قريبًا', 'بقي أقل من أسبوع.']],
  workshopOwner: [
    [1, 'WORKSHOP', 'WORKSHOP_BOOKING_CREATED', 'حجز جديد', 'حجز جديد بانتظار التأكيد.'],
    [3, 'CHAT', 'CHAT_MESSAGE', 'رسالة جديدة من أحمد سالم المقطري', 'أقدر أمر بكرة؟', { conversation_id: 409 }],
    [80, 'REVIEW', 'REVIEW_CREATED', 'تقييم جديد', 'قيّم أحد العملاء ورشتك.'],
  ],
  driver: [
    [11, 'DELIVERY', 'SHIPMENT_ASSIGNED', 'شحنة جديدة', 'أسندت إليك شحنة الطلب BR-7091.'],
    [36, 'DELIVERY', 'SHIPMENT_ASSIGNED', 'شحنة جديدة', 'أسندت إليك شحنة الطلب BR-7088.'],
  ],
  support: [[1, 'SUPPORT', 'SUPPORT_TICKET_UPDATED', 'تذكرة دعم جديدة', 'لم يصلني رمز التحقق', { ticket_id: 620 }]],
  finance: [[1, 'PAYMENT', 'PAYMENT_PROOF_SUBMITTED', 'سند دفع جديد', 'سند الطلب BR-7098 بانتظار المراجعة.']],
  admin: [
    [0.3, 'ORDER', 'ORDER_CREATED', 'طلب جديد', 'الطلب BR-7100.', { order_id: 7100 }],
    [20, 'SUBSCRIPTION', 'SUBSCRIPTION_REQUESTED', 'طلب اشتراك جديد', 'مؤسسة سبأ للزيوت والفلاتر تطلب ترقية باقتها.'],
    [22, 'APPROVAL', 'VERIFICATION_SUBMITTED', 'طلب توثيق جديد', 'ورشة الساحل لكهرباء السيارات بانتظار المراجعة.'],
    [48, 'APPROVAL', 'VERIFICATION_SUBMITTED', 'طلب توثيق جديد', 'متجر الوادي لقطع الغيار بانتظار المراجعة.'],
  ],
}

/**
 * A larger age sorts first, so the oldest row, 264 hours back, becomes number 1. Rows of equal age
 * keep the order of the groups above. A new row can shift the numbers of all newer ones.
 */
export const seedNotifications = (world: World) =>
  Object.entries(seeds)
    .flatMap(([name, own]) => own.map(seed => ({ personId: castId(name as CastName), seed })))
    .sort((one, other) => other.seed[0] - one.seed[0])
    .map(({ personId, seed: [hoursAgo, category, eventKey, title, body, data] }, index): Notification => {
      // Converted to minutes for the fractions: 0.4 hours is 24 minutes ago.
      const createdAt = fromNow(world, -minutes(hoursAgo * 60))
      // The limit itself still counts as unread: 22 hours gives null, 26 hours gives a read time
      // equal to the creation time.
      const readAt = hoursAgo > 24 ? createdAt : null
      // Matches part of the key, so ORDER_PAYMENT_REJECTED and SUBSCRIPTION_EXPIRING become HIGH.
      // A new event key containing one of these words does so too.
      const priority = /REJECTED|EXPIRING|LOW_STOCK/.test(eventKey) ? 'HIGH' : 'NORMAL'
      // The index is that of the sorted list, not of the person's own rows, which keeps the number
      // unique across people.
      const id = index + 1
      return { id, publicId: `n-${id}`, personId, category, eventKey, title, body, data, priority, createdAt, readAt }
    })

import { firstAmount, firstCode, firstText, firstWhole, type JsonMap } from '@/core/read/read'

/** A message to a group of customers, with a coupon or without. */
export type Campaign = ReturnType<typeof Campaign.fromMap>

export const Campaign = {
  fromMap: (map: JsonMap) => ({
    /** Without one it cannot be sent. */
    id: firstWhole(map, 'id'),
    title: firstText(map, 'title'),
    messageTitle: firstText(map, 'messageTitle'),
    messageBody: firstText(map, 'messageBody'),
    status: firstCode(map, 'status'),
    audienceType: firstCode(map, 'audienceType'),
    channel: firstCode(map, 'channel') || 'IN_APP',
    couponCode: firstText(map, 'coupon.code'),
    recipients: Array.isArray(map.events) ? map.events.length : Math.round(firstAmount(map, 'eventsCount')),
    startsAt: firstText(map, 'startsAt'),
    endsAt: firstText(map, 'endsAt'),
    sentAt: firstText(map, 'sentAt'),
  }),
}

export interface NewCampaign {
  title: string
  messageTitle: string
  messageBody: string
  audienceType?: string
  channel?: string
  couponId?: number | null
  startsAt?: string
  endsAt?: string
}

export const campaignStatuses = { DRAFT: 'مسودة', SENT: 'مرسلة', CANCELLED: 'ملغاة', ACTIVE: 'نشطة' }
export const campaignChannels = { IN_APP: 'داخل التطبيق', FCM: 'إشعار على الجهاز' }
export const campaignAudiences = {
  ALL_CUSTOMERS: 'كل العملاء',
  BRONZE_CUSTOMERS: 'عملاء برونزي',
  SILVER_CUSTOMERS: 'عملاء فضي',
  GOLD_CUSTOMERS: 'عملاء ذهبي',
  PLATINUM_CUSTOMERS: 'عملاء بلاتيني',
  INACTIVE_CUSTOMERS: 'عملاء غير نشطين',
}

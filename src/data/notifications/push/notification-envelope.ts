import { firstText, isMap, type JsonMap, toDate, toMap, toText, toTruth } from '@/core/read/read'

export const isUrgentPriority = (priority: string) => priority === 'CRITICAL' || priority === 'HIGH'

const textOrNone = (value: unknown) => (value === undefined || value === null ? null : toText(value))

/** The one form in which a push message travels through the app, and is stored while its tap waits. */
export class AppNotificationEnvelope {
  readonly data: JsonMap
  readonly title: string | null
  readonly body: string | null
  readonly messageId: string | null
  readonly sentAt: Date | null
  readonly openedByUser: boolean
  /** Whom the device was registered to when it came: only that person's tap opens anything. */
  readonly userId: string

  private constructor(map: JsonMap) {
    this.data = { ...toMap(map.data) }
    this.title = textOrNone(map.title)
    this.body = textOrNone(map.body)
    this.messageId = textOrNone(map.messageId)
    this.sentAt = toDate(map.sentAt)
    this.openedByUser = toTruth(map.openedByUser) ?? false
    this.userId = toText(map.userId)
  }

  static fromJson = (map: JsonMap) => new AppNotificationEnvelope(map)

  /** From the body of a push event, as Firebase sends it. */
  static fromRemoteMessage(message: JsonMap, { openedByUser = false, userId = '' } = {}) {
    const [data, shown] = [toMap(message.data), toMap(message.notification)]
    return new AppNotificationEnvelope({
      data,
      title: shown.title ?? data.title,
      body: shown.body ?? data.body,
      messageId: message.fcmMessageId,
      openedByUser,
      userId,
    })
  }

  static decode(text: string) {
    const map: unknown = JSON.parse(text)
    if (!isMap(map)) throw new Error('Invalid notification payload')
    return new AppNotificationEnvelope(map)
  }

  get category() {
    return this.text('category', 'notification_category').toUpperCase() || 'GENERAL'
  }

  get eventKey() {
    return this.text('event_key', 'type')
  }

  get route() {
    return this.text('route')
  }

  get notificationId() {
    return this.text('notification_id', 'id')
  }

  get priority() {
    return this.text('priority').toUpperCase() || 'NORMAL'
  }

  get isUrgent() {
    return isUrgentPriority(this.priority)
  }

  toJson() {
    const { data, title, body, messageId, sentAt, openedByUser, userId } = this
    const known = Object.entries({ title, body, messageId, sentAt: sentAt?.toISOString() ?? null })
    return { data, ...Object.fromEntries(known.filter(([, value]) => value !== null)), openedByUser, userId }
  }

  encode() {
    return JSON.stringify(this.toJson())
  }

  private text(...keys: string[]) {
    return firstText(this.data, ...keys)
  }
}

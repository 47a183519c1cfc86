import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { passWhenGone } from '@/core/http/api-exception'
import { dataOf } from '@/core/http/reply'
import { firstText, toCode, toMap, toMaps } from '@/core/read/read'
import { AppNotificationDevice, AppNotificationPage, AppNotificationUnreadSummary } from './notification-models'

interface InboxScope {
  /** Which of the person's inboxes is meant; all of them without it. */
  audience?: string
  /** "ALL" is no filter. */
  category?: string
}

interface ListOptions extends InboxScope {
  take: number
  unreadOnly?: boolean
  cursor?: number | null
}

const scopeQuery = ({ audience, category }: InboxScope) => ({
  ...(toCode(category) && category !== 'ALL' && { category: toCode(category) }),
  ...(toCode(audience) && { audience: toCode(audience) }),
})

export class AppNotificationRepository {
  constructor(private readonly api: ApiClient) {}

  async list({ take, unreadOnly, cursor, ...scope }: ListOptions, { forceRefresh = false } = {}) {
    const queryParameters = {
      take: Math.min(100, Math.max(1, take)),
      ...(cursor && { cursor }),
      ...(unreadOnly && { unreadOnly: 'true' }),
      ...scopeQuery(scope),
    }
    const reply = await this.api.get(ApiEndpoints.myNotifications, { queryParameters, forceRefresh })
    return AppNotificationPage.fromMap(toMap(reply.data))
  }

  async unreadSummary(audience: string) {
    const queryParameters = scopeQuery({ audience })
    const reply = await this.api.get(ApiEndpoints.notificationsUnreadCount, { queryParameters })
    return AppNotificationUnreadSummary.fromMap(dataOf(reply))
  }

  async markRead(id: string) {
    if (id.trim()) await this.api.patch(ApiEndpoints.notificationRead(id.trim()), { data: {} })
  }

  async markAllRead(scope: InboxScope) {
    await this.api.patch(ApiEndpoints.notificationsReadAll, { data: {}, queryParameters: scopeQuery(scope) })
  }

  /** Whoever has read a conversation needs no bell for it. True when there was something to mark. */
  async markConversationRead(conversationId: string) {
    const { items } = await this.list({ category: 'CHAT', take: 100, unreadOnly: true }, { forceRefresh: true })
    const read = items.filter(({ data }) => firstText(data, 'conversationId', 'chatId') === conversationId)
    await Promise.all(read.map(({ id }) => this.markRead(id)))
    return read.length > 0
  }

  async archive(id: string) {
    if (id.trim()) await this.api.delete(ApiEndpoints.notification(id.trim())).catch(passWhenGone)
  }

  async devices() {
    const { data } = toMap((await this.api.get(ApiEndpoints.notificationDevices)).data)
    const named = [toMap(data).items, data].find(Array.isArray)
    return toMaps(named ?? Object.values(toMap(data)).filter(Array.isArray).flat()).map(AppNotificationDevice.fromMap)
  }

  async registerDevice(device: { token: string; platform: string; deviceName: string; appVersion: string }) {
    await this.api.post(ApiEndpoints.notificationDevices, { data: { fcmToken: device.token, ...device } })
  }

  async deactivateDevice(id: string) {
    await this.api.delete(ApiEndpoints.notificationDevice(id)).catch(passWhenGone)
  }

  async deactivateAllDevices() {
    await this.api.delete(ApiEndpoints.notificationDevicesAll)
  }

  async sendTest(sendPush: boolean) {
    const data = {
      title: 'اختبار إشعارات برنتوفا',
      body: 'وصلك هذا الإشعار التجريبي، فالإشعارات تعمل.',
      sendPush,
      sendEmail: false,
    }
    await this.api.post(ApiEndpoints.notificationsTest, { data })
  }
}

export const appNotificationRepository = new AppNotificationRepository(apiClient)

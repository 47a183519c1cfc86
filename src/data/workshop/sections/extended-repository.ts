import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { passWhenGone } from '@/core/http/api-exception'
import { filled } from '@/core/http/body'
import { dataOf } from '@/core/http/reply'
import { firstMap, type JsonMap } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { hasTaken } from '@/data/edits'
import { toldData, toldRows } from '@/data/organizations/told-rows'
import { FinanceRecord } from './finance-record'
import { sectionLabel } from './labels'
import { WorkshopReport } from './report'
import { WorkshopChat, WorkshopNotification, WorkshopReview, WorkshopWarranty } from './section-records'

/** An empty one is not sent. Days are written "2025-03-07". */
export type SectionFilters = Partial<Record<'status' | 'branchId' | 'rating' | 'from' | 'to' | 'q', string>>

export interface Section<Item> {
  summary: [key: string, value: string | number][]
  items: Item[]
}

/** What follows a workshop's repairs: invoices, reports, warranties, reviews, chats and notifications. */
export class WorkshopExtendedRepository {
  constructor(private readonly api: ApiClient) {}

  finance(filters: SectionFilters = {}) {
    return this.load(ApiEndpoints.workshopFinance, filters, FinanceRecord.fromMap)
  }

  chats(filters: SectionFilters = {}) {
    return this.load(ApiEndpoints.workshopChats, filters, WorkshopChat.fromMap)
  }

  notifications(filters: SectionFilters = {}) {
    return this.load(ApiEndpoints.workshopNotifications, filters, WorkshopNotification.fromMap)
  }

  reviews(filters: SectionFilters = {}) {
    return this.load(ApiEndpoints.workshopReviews, filters, WorkshopReview.fromMap)
  }

  warranties(filters: SectionFilters = {}) {
    return this.load(ApiEndpoints.workshopWarranties, filters, WorkshopWarranty.fromMap)
  }

  async report(filters: SectionFilters = {}) {
    const reply = await this.api.get(ApiEndpoints.workshopReports, { queryParameters: filled(filters) })
    return WorkshopReport.fromMap(toldData(reply))
  }

  async chatDetails(id: string) {
    return WorkshopChat.fromMap(dataOf(await this.api.get(ApiEndpoints.workshopChat(id))))
  }

  async sendChatMessage(id: string, body: string, fileIds: string[] = [], idempotencyKey?: string) {
    const data = fileIds.length ? { body, fileIds } : { body }
    await this.api.post(ApiEndpoints.workshopChatMessages(id), { data, idempotencyKey })
  }

  async markChatRead(id: string) {
    await this.api.post(ApiEndpoints.workshopChatRead(id))
  }

  async updateChatStatus(id: string, status: string, before?: string) {
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.workshopChatStatus(id), { data: { status } }),
      async () => {
        const now = (await this.chatDetails(id)).status
        const sentence = `غيّر شخص آخر حالة المحادثة إلى «${sectionLabel(now)}».`
        return hasTaken({ status: now }, { status }, { status: before ?? now }, sentence)
      },
    )
  }

  async markNotificationRead(id: string) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopNotificationRead(id)),
      async () => !(await this.unread()).some(one => one.id === id),
    )
  }

  async archiveNotification(id: string) {
    await this.api.delete(ApiEndpoints.workshopNotification(id)).catch(passWhenGone)
  }

  async markAllNotificationsRead() {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopNotificationsReadAll),
      async () => !(await this.unread()).length,
    )
  }

  private async unread() {
    return (await this.notifications({ status: 'UNREAD' })).items
  }

  /** `before` is the reply that the person saw. */
  async replyToReview(id: string, body: string, before?: string | null) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopReviewReply(id), { data: { body } }),
      () => this.hasReply(id, body, before),
    )
  }

  async deleteReviewReply(id: string, before?: string | null) {
    await writeOrConfirm(
      () => this.api.delete(ApiEndpoints.workshopReviewReply(id)),
      () => this.hasReply(id, null, before),
    )
  }

  private async hasReply(id: string, reply: string | null, before?: string | null) {
    const now = (await this.reviews()).items.find(one => one.id === id)
    const sentence = now?.reply
      ? `كتب شخص آخر ردًا على هذا التقييم: «${now.reply}»`
      : 'حذف شخص آخر الرد على هذا التقييم.'
    return (
      now && hasTaken({ reply: now.reply }, { reply }, { reply: before === undefined ? now.reply : before }, sentence)
    )
  }

  async reopenWarranty(id: string, reason: string) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopWarrantyReopen(id), { data: { reason } }),
      async () => {
        const now = await this.warranty(id)
        if (now?.isReworkOpen && now.reworkReason !== reason)
          throw new MovedOn(`فتح شخص آخر إعادة الصيانة: ${now.reworkReason}`)
        return now?.isReworkOpen
      },
    )
  }

  async closeWarrantyRework(id: string, resolution: string) {
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopWarrantyCloseRework(id), { data: { resolution } }),
      async () => {
        const now = await this.warranty(id)
        if (now && !now.isReworkOpen && now.reworkResolution !== resolution)
          throw new MovedOn(`أغلق شخص آخر إعادة الصيانة: ${now.reworkResolution}`)
        return now && !now.isReworkOpen
      },
    )
  }

  private async warranty(id: string) {
    return (await this.warranties()).items.find(one => one.id === id)
  }

  private async load<Item>(path: string, filters: SectionFilters, read: (record: JsonMap) => Item) {
    const reply = await this.api.get(path, { queryParameters: filled(filters) })
    const summary = Object.entries(firstMap(dataOf(reply), 'summary')).filter(
      (entry): entry is [string, string | number] => ['string', 'number'].includes(typeof entry[1]),
    )
    return { summary: summary.slice(0, 8), items: toldRows(reply).map(read) } satisfies Section<Item>
  }
}

export const workshopExtendedRepository = new WorkshopExtendedRepository(apiClient)

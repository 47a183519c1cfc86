import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf, rowsOf } from '@/core/http/reply'
import { toMaps } from '@/core/read/read'
import { createNew } from '@/core/saving/write-or-confirm'
import {
  ComplaintModel,
  FaqModel,
  HelpArticleModel,
  HelpCenterCategoryModel,
  ReviewModel,
  SupportTicketModel,
  TicketDetails,
  WhatsappSupportLinkModel,
} from './support-models'

export interface SupportRequest {
  subject: string
  description: string
}

interface Verdict {
  rating: number
  title: string
  body: string
}

/** Tickets, complaints, reviews with their moderation, and the help centre. */
export class SupportRepository {
  constructor(private readonly api: ApiClient) {}

  async createTicket(request: SupportRequest) {
    const data = { category: 'GENERAL', priority: 'NORMAL', ...request }
    // Only a ticket's own page tells what was written in it.
    const withTexts = async (ticket: SupportTicketModel) => {
      const isAlike = ticket.subject === data.subject
      const { messages } = isAlike ? await this.getTicketDetails(String(ticket.id)) : { messages: [] }
      return { ...ticket, isSame: isAlike && messages.some(({ body }) => body === data.description) }
    }
    await createNew(
      () => this.api.post(ApiEndpoints.supportTickets, { data }),
      async () => Promise.all((await this.getMyTickets()).map(withTexts)),
      one => one.isSame,
      one => one.subject,
    )
  }

  async getMyTickets() {
    return (await this.rows(ApiEndpoints.mySupportTickets)).map(SupportTicketModel.fromMap)
  }

  async getManageTickets() {
    return (await this.rows(ApiEndpoints.supportTicketsManage)).map(SupportTicketModel.fromMap)
  }

  async getTicketDetails(id: string) {
    return TicketDetails.fromMap(dataOf(await this.api.get(ApiEndpoints.supportTicket(id), { forceRefresh: true })))
  }

  async addTicketMessage(id: string, body: string, idempotencyKey?: string) {
    await this.api.post(ApiEndpoints.supportTicketMessages(id), { data: { body }, idempotencyKey })
  }

  async createComplaint(request: SupportRequest) {
    const data = { severity: 'NORMAL', ...request }
    await createNew(
      () => this.api.post(ApiEndpoints.complaints, { data }),
      () => this.getMyComplaints(),
      one => one.subject === data.subject && one.severity === data.severity,
      one => one.subject,
    )
  }

  async getMyComplaints() {
    return (await this.rows(ApiEndpoints.myComplaints)).map(ComplaintModel.fromMap)
  }

  async getManageComplaints() {
    return (await this.rows(ApiEndpoints.complaintsManage)).map(ComplaintModel.fromMap)
  }

  async createProductReview(data: { productId: number; orderId: number } & Verdict) {
    await this.createReview('PRODUCTS', ApiEndpoints.productReviewCreate, data)
  }

  async createMerchantReview(data: { organizationId: number; orderId: number } & Verdict) {
    await this.createReview('MERCHANTS', ApiEndpoints.merchantReviewCreate, data)
  }

  async createWorkshopReview(data: { organizationId: number; serviceOrderId: number } & Verdict) {
    await this.createReview('WORKSHOPS', ApiEndpoints.workshopReviewCreate, data)
  }

  async createServiceReview(data: { serviceOrderId: number } & Verdict) {
    await this.createReview('SERVICES', ApiEndpoints.serviceReviewCreate, data)
  }

  getMyReviews() {
    return this.reviews(ApiEndpoints.myReviews, ['products', 'merchants', 'workshops', 'services'])
  }

  getAdminReviews() {
    return this.reviews(ApiEndpoints.adminReviews, ['product', 'merchant', 'workshop', 'service'])
  }

  async moderateReview({ targetType, id: reviewId }: ReviewModel, action: 'HIDDEN' | 'RESTORED') {
    await this.api.patch(ApiEndpoints.reviewModeration, { data: { targetType, reviewId, action } })
  }

  async getHelpCategories() {
    return (await this.rows(ApiEndpoints.helpCategories)).map(HelpCenterCategoryModel.fromMap)
  }

  async getHelpArticles() {
    return (await this.rows(ApiEndpoints.helpArticles)).map(HelpArticleModel.fromMap)
  }

  async getFaqs() {
    return (await this.rows(ApiEndpoints.supportFaqs)).map(FaqModel.fromMap)
  }

  async getWhatsappLinks() {
    return (await this.rows(ApiEndpoints.supportWhatsappLinks)).map(WhatsappSupportLinkModel.fromMap)
  }

  private async createReview(type: string, path: string, data: Verdict) {
    await createNew(
      () => this.api.post(path, { data }),
      async () => (await this.getMyReviews()).filter(one => one.targetType === type),
      one => one.rating === data.rating && one.title === data.title && one.body === data.body,
      one => one.title,
    )
  }

  private async rows(path: string) {
    return rowsOf(await this.api.get(path), 'faqs')
  }

  /** The groups one after another; a group's name in capitals is the target type of its reviews. */
  private async reviews(path: string, groups: string[]) {
    const data = dataOf(await this.api.get(path))
    return groups.flatMap(group => toMaps(data[group]).map(map => ReviewModel.fromMap(map, group.toUpperCase())))
  }
}

export const supportRepository = new SupportRepository(apiClient)

import { firstDate, firstText, type JsonMap, toMaps, toText, toWhole } from '@/core/read/read'

const whole = (value: unknown) => toWhole(value) ?? 0
const lengthOf = (value: unknown) => (Array.isArray(value) ? value.length : 0)
const orDash = (map: JsonMap, ...keys: string[]) => firstText(map, ...keys) || '-'

const readTicket = (map: JsonMap) => ({
  id: whole(map.id),
  ticketNumber: orDash(map, 'ticketNumber'),
  subject: orDash(map, 'subject'),
  status: orDash(map, 'status'),
  priority: orDash(map, 'priority'),
  category: orDash(map, 'category'),
  organizationName: firstText(map, 'organization.displayName'),
})

const readTicketDetails = (map: JsonMap) => ({
  subject: toText(map.subject ?? 'تذكرة دعم'),
  ticketNumber: firstText(map, 'ticketNumber'),
  status: firstText(map, 'status'),
  messages: toMaps(map.messages).map(message => ({
    messageType: toText(message.messageType ?? 'MESSAGE').toUpperCase(),
    body: toText(message.body),
    createdAt: firstDate(message, 'createdAt'),
  })),
})

const readComplaint = (map: JsonMap) => ({
  id: whole(map.id),
  complaintNumber: orDash(map, 'complaintNumber'),
  subject: orDash(map, 'subject'),
  status: orDash(map, 'status'),
  severity: orDash(map, 'severity'),
})

const readReview = (map: JsonMap, targetType: string) => ({
  id: whole(map.id),
  rating: whole(map.rating),
  title: firstText(map, 'title') || 'تقييم',
  body: toText(map.body),
  status: orDash(map, 'status'),
  targetType,
  /** Each kind of review is numbered on its own. */
  key: `${targetType}-${whole(map.id)}`,
  repliesCount: lengthOf(map.replies),
  mediaCount: lengthOf(map.media),
})

const readFaq = (map: JsonMap) => ({
  id: whole(map.id),
  questionAr: orDash(map, 'questionAr', 'question'),
  answerAr: firstText(map, 'answerAr', 'answer'),
})

const readArticle = (map: JsonMap) => ({
  id: whole(map.id),
  titleAr: orDash(map, 'titleAr'),
  summaryAr: firstText(map, 'summaryAr'),
  bodyAr: firstText(map, 'bodyAr'),
})

const readCategory = (map: JsonMap) => ({
  id: whole(map.id),
  code: orDash(map, 'code'),
  titleAr: orDash(map, 'titleAr'),
  descriptionAr: firstText(map, 'descriptionAr'),
})

const readWhatsappLink = (map: JsonMap) => ({
  id: whole(map.id),
  department: toText(map.department ?? 'GENERAL'),
  titleAr: orDash(map, 'titleAr'),
  phoneE164: orDash(map, 'phoneE164'),
})

export type SupportTicketModel = ReturnType<typeof readTicket>
export type ComplaintModel = ReturnType<typeof readComplaint>
export type ReviewModel = ReturnType<typeof readReview>
export type FaqModel = ReturnType<typeof readFaq>

export const SupportTicketModel = { fromMap: readTicket }
export const TicketDetails = { fromMap: readTicketDetails }
export const ComplaintModel = { fromMap: readComplaint }
export const ReviewModel = { fromMap: readReview }
export const FaqModel = { fromMap: readFaq }
export const HelpArticleModel = { fromMap: readArticle }
export const HelpCenterCategoryModel = { fromMap: readCategory }
export const WhatsappSupportLinkModel = { fromMap: readWhatsappLink }

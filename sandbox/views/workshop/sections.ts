import { type Conversation, unreadCount } from '../../records/conversations'
import { repairs } from '../../records/maintenance/books'
import { dueOf, type Repair, warrantyEndOf } from '../../records/maintenance/repair'
import { serviceName, services } from '../../records/workshop/services'
import { files } from '../../seed/files'
import type { Review } from '../../seed/messages/reviews'
import { personWithId } from '../../seed/people'
import type { World } from '../../server/world'
import { partiesOf } from './maintenance'

export const repairWithId = (world: World, id: number | null) =>
  id === null ? undefined : repairs(world).find(one => one.id === id)

function personView(world: World, id: string) {
  const person = personWithId(world, id)
  return { id, displayName: person?.name, phoneNormalized: person?.phone }
}

function fileView(world: World, id: string) {
  const { fileName, mimeType } = files(world).get(id) ?? {}
  return { publicId: id, fileName, mimeType, url: `/api/v1/files/uploaded-files/${id}/secure-view` }
}

const serviceOrderView = (world: World, repair?: Repair) =>
  repair && {
    id: String(repair.id),
    publicId: repair.publicId,
    serviceOrderNumber: repair.publicId,
    branch: { branchName: partiesOf(world, repair.booking).branch.name },
    customer: personView(world, repair.booking.customerId),
    customerVehicle: repair.booking.vehicle,
  }

export function invoiceView(world: World, repair: Repair) {
  const isCancelled = repair.status === 'CANCELLED'
  const isPaid = !isCancelled && dueOf(repair) <= 0
  return {
    ...repair.invoice,
    id: repair.id,
    publicId: `inv-${repair.id}`,
    recordType: 'INVOICE',
    status: isCancelled ? 'CANCELLED' : isPaid ? 'PAID' : 'ISSUED',
    customer: personView(world, repair.booking.customerId),
    serviceOrder: serviceOrderView(world, repair),
    createdAt: repair.invoice?.issuedAt,
    paidAt: isPaid ? repair.payments.at(-1)?.paidAt : null,
  }
}

export const warrantyView = (world: World, repair: Repair) => ({
  ...serviceOrderView(world, repair),
  completedAt: repair.delivery?.deliveredAt,
  warranty: { ...repair.warranty, endsAt: warrantyEndOf(repair) },
  rework: repair.rework,
})

export function workshopReviewView(world: World, review: Review) {
  const repair = repairWithId(world, review.serviceOrderId)
  const serviceId = review.kind === 'SERVICE' ? review.targetId : repair?.booking.serviceId
  const service = services(world).find(one => one.id === serviceId)
  return {
    publicId: String(review.id),
    rating: review.rating,
    body: review.comment,
    reviewer: personView(world, review.authorId),
    workshopService: service && { nameAr: serviceName(service) },
    serviceOrder: serviceOrderView(world, repair),
    createdAt: review.createdAt,
    interactions: [
      ...review.fileIds.map(id => ({ interactionType: 'ATTACHMENT', fileAsset: fileView(world, id) })),
      ...(review.reply ? [{ interactionType: 'REPLY', body: review.reply.text, isVisible: true }] : []),
    ],
  }
}

export const workshopChatRow = (world: World, chat: Conversation) => ({
  id: chat.id,
  publicId: String(chat.id),
  subject: chat.subject,
  status: chat.status,
  unreadCount: unreadCount(chat, 'MERCHANT'),
  updatedAt: chat.updatedAt,
  requester: personView(world, chat.customerId),
  serviceOrder: serviceOrderView(world, repairWithId(world, chat.serviceOrderId)),
})

export const workshopChatDetail = (world: World, chat: Conversation) => ({
  ...workshopChatRow(world, chat),
  messages: chat.messages.map(({ id, personId, text, at, fileIds }) => ({
    id,
    authorUserId: personId,
    body: text,
    createdAt: at,
    attachments: fileIds.map(fileId => fileView(world, fileId)),
  })),
})

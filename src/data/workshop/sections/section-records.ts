import { counted } from '@/core/format/counted'
import { rowsOf } from '@/core/http/reply'
import { first, firstCode, firstDate, firstMap, firstText, firstWhole, type JsonMap } from '@/core/read/read'
import { isFilled } from '@/core/read/records'
import { type Address, addressOf } from '@/core/routes/address'
import { dayAfter, formatDay } from '@/core/time/dates'
import { personName, recordId, recordText, recordTitle } from './finance-record'
import { sectionLabel } from './labels'

/** A list inside a record, bare or in an envelope of its own. */
export const listAt = (record: JsonMap, key: string) => rowsOf({ data: first(record, key) })

/** Empty when the record holds no such thing; `unnamed` when it holds one without a name. */
const nameIn = (map: JsonMap, keys: string[], unnamed: string) =>
  isFilled(map) ? firstText(map, ...keys) || unnamed : ''

const branchOf = (record: JsonMap, unnamed: string) =>
  nameIn(firstMap(record, 'serviceOrder.branch', 'branch'), ['branchName', 'name'], unnamed)

const vehicleOf = (record: JsonMap) =>
  nameIn(
    firstMap(record, 'customerVehicle', 'serviceOrder.customerVehicle'),
    ['plateNumber', 'nickname', 'displayName'],
    'مسجلة',
  )

const readFile = (unnamed: string) => (file: JsonMap) => ({
  id: recordId(file),
  url: firstText(file, 'url', 'downloadUrl'),
  fileName: firstText(file, 'fileName') || unnamed,
  mimeType: firstText(file, 'mimeType'),
})

export type WorkshopChat = ReturnType<typeof readChat>

function readChat(chat: JsonMap) {
  const customerId = firstText(chat, 'requester.id', 'requesterUserId')
  const order = firstMap(chat, 'serviceOrder')
  return {
    id: recordId(chat),
    /** The identifier in live events. */
    number: firstText(chat, 'id'),
    subject: firstText(chat, 'subject'),
    status: firstCode(chat, 'status'),
    customer: personName(chat, 'requester'),
    branch: branchOf(chat, '—'),
    vehicle: vehicleOf(chat),
    orderId: recordId(order),
    orderNumber: nameIn(order, ['serviceOrderNumber', 'publicId'], 'مرتبط'),
    unreadCount: firstWhole(chat, 'unreadCount') ?? 0,
    updatedAt: firstDate(chat, 'updatedAt'),
    messages: listAt(chat, 'messages').map((message, index) => {
      const author = firstText(message, 'authorUserId')
      const files = listAt(message, 'attachments').map(readFile('مرفق'))
      return {
        id: recordId(message) || `#${index}`,
        mine: author !== '' && author !== customerId,
        text: firstText(message, 'body') || (files.length ? '' : 'رسالة'),
        createdAt: firstDate(message, 'createdAt'),
        files,
      }
    }),
  }
}

export const WorkshopChat = { fromMap: readChat }

export type WorkshopNotification = ReturnType<typeof readNotification>

function targetOf(payload: JsonMap): Address | null {
  const [booking, order] = [firstText(payload, 'bookingId'), firstText(payload, 'serviceOrderId')]
  if (booking) return addressOf('/workshop/bookings/:id', { id: booking })
  if (order) return addressOf('/workshop/maintenance-orders/:id', { id: order })
  if (firstText(payload, 'reviewId')) return '/workshop/reviews'
  const chat = firstText(payload, 'conversationId', 'chatId')
  return chat ? addressOf('/workshop/chats/:id', { id: chat }) : null
}

const readNotification = (notification: JsonMap) => ({
  id: recordId(notification),
  title: recordTitle(notification),
  text: recordText(notification),
  status: firstCode(notification, 'status'),
  createdAt: firstDate(notification, 'createdAt'),
  target: targetOf(firstMap(notification, 'dataJson', 'data')),
})

export const WorkshopNotification = { fromMap: readNotification }

export type WorkshopReview = ReturnType<typeof readReview>

function readReview(review: JsonMap) {
  const interactions = listAt(review, 'interactions')
  const reply = interactions
    .filter(one => firstCode(one, 'interactionType') === 'REPLY' && first(one, 'isVisible') !== false)
    .at(-1)
  return {
    id: recordId(review),
    reviewer: personName(review, 'reviewer') || 'تقييم عميل',
    rating: firstText(review, 'rating') || '0',
    text: firstText(review, 'body', 'comment', 'description') || 'بدون تعليق مكتوب',
    service: nameIn(firstMap(review, 'workshopService'), ['nameOverride', 'nameAr', 'name'], 'خدمة'),
    branch: branchOf(review, 'فرع'),
    orderId: recordId(firstMap(review, 'serviceOrder')),
    createdAt: firstDate(review, 'createdAt'),
    /** The last one that is not hidden; null while there is none. */
    reply: reply ? firstText(reply, 'body') : null,
    files: interactions
      .map(one => firstMap(one, 'fileAsset'))
      .filter(isFilled)
      .map(readFile('مرفق التقييم')),
  }
}

export const WorkshopReview = { fromMap: readReview }

export type WorkshopWarranty = ReturnType<typeof readWarranty>

function warrantyPeriod(record: JsonMap) {
  const start = firstDate(record, 'warranty.startsAt', 'warranty.startAt', 'completedAt')
  const days = firstWhole(record, 'warranty.days') ?? 0
  const lastDay = start && days > 0 ? dayAfter(start, days) : null
  const end = firstDate(record, 'warranty.endsAt', 'warranty.endAt') ?? lastDay
  return formatDay(start) + (end ? ` — ${formatDay(end)}` : '') + (days > 0 ? ` (${counted(days, 'يوم', 'أيام')})` : '')
}

function readWarranty(record: JsonMap) {
  const [warranty, rework] = [firstMap(record, 'warranty'), firstMap(record, 'rework')]
  const odometer = firstText(warranty, 'nextServiceOdometer')
  const customer = firstMap(record, 'customer', 'serviceOrder.customer')
  return {
    id: recordId(record),
    title: firstText(record, 'serviceOrderNumber', 'publicId') || 'أمر صيانة',
    text: recordText(record),
    customer: nameIn(customer, ['displayName', 'phoneNormalized'], '—'),
    vehicle: vehicleOf(record),
    branch: branchOf(record, '—'),
    period: isFilled(warranty) ? warrantyPeriod(record) : '',
    terms: firstText(warranty, 'terms'),
    nextService: formatDay(firstDate(warranty, 'nextServiceDate')),
    nextOdometer: odometer && `${odometer} كم`,
    isReworkOpen: firstCode(rework, 'status') === 'OPEN',
    reworkStatus: sectionLabel(firstCode(rework, 'status')),
    reworkReason: firstText(rework, 'reason'),
    reworkResolution: firstText(rework, 'resolution'),
  }
}

export const WorkshopWarranty = { fromMap: readWarranty }

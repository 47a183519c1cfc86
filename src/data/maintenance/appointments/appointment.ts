import { first, firstCode, firstMap, firstMaps, firstText, type JsonMap, toDate, wholePart } from '@/core/read/read'
import { adenDay, adenTime } from '@/core/time/aden-time'
import { serverNow } from '@/core/time/server-now'
import { readParties } from '../parties'

export type Appointment = ReturnType<typeof readAppointment>

const statusOf = (code: string) => (code === 'REQUESTED' ? 'PENDING' : code)

function readAppointment(record: JsonMap) {
  const proposal = firstMaps(record, 'rescheduleProposals').find(one => firstText(one, 'status') === 'PENDING_CUSTOMER')
  const place = firstCode(
    record,
    'serviceLocation',
    'serviceMode',
    'compatibilityJson.serviceLocation',
    'compatibilityJson.serviceMode',
  )
  return {
    ...readParties(record),
    id: firstText(record, 'id'),
    code: firstText(record, 'code', 'publicId', 'id'),
    status: statusOf(firstText(record, 'status')),
    statusVersion: wholePart(first(record, 'statusVersion')) ?? 1,
    startsAt: firstText(record, 'startsAt', 'scheduledAt'),
    isAtCustomer: ['CUSTOMER', 'CUSTOMER_LOCATION', 'MOBILE', 'ON_SITE'].includes(place),
    isInWorkshop: ['WORKSHOP', 'IN_SHOP', 'BRANCH'].includes(place),
    isOnTheWay: firstText(record, 'compatibilityJson.mobileVisit.status') === 'ON_THE_WAY',
    problemDescription: firstText(record, 'problemDescription'),
    customerNote: firstText(record, 'customerNote'),
    rejectionReason: firstText(record, 'rejectionReason'),
    cancellationReason: firstText(record, 'cancellationReason'),
    attachments: firstMaps(record, 'attachments').map(file => ({
      id: firstText(file, 'id'),
      fileName: firstText(file, 'fileName') || 'مرفق',
      mimeType: firstText(file, 'mimeType'),
    })),
    /** Another time that waits for the customer's answer. */
    proposal: proposal && {
      id: firstText(proposal, 'id'),
      startsAt: firstText(proposal, 'startsAt'),
      reason: firstText(proposal, 'reason'),
    },
    timeline: firstMaps(record, 'timeline', 'statusHistory').map(event => ({
      status: statusOf(firstText(event, 'toStatus', 'statusTo', 'status', 'eventCode')),
      createdAt: firstText(event, 'createdAt'),
      actor: firstText(event, 'actorName', 'actorType'),
      note: firstText(event, 'note'),
    })),
  }
}

/** For the workshop, work begins with the maintenance order: until there is one, the customer has only arrived. */
function readForWorkshop(record: JsonMap): Appointment {
  const appointment = readAppointment(record)
  const hasOrder = Object.keys(firstMap(record, 'serviceOrder')).length > 0
  return appointment.status === 'IN_PROGRESS' && !hasOrder ? { ...appointment, status: 'CHECKED_IN' } : appointment
}

export const Appointment = { fromMap: readAppointment, fromWorkshopMap: readForWorkshop }

export const canCancel = ({ status }: Appointment) => ['PENDING', 'CONFIRMED', 'RESCHEDULE_PROPOSED'].includes(status)

const statusLabels = new Map([
  ['PENDING', 'بانتظار قبول الورشة'],
  ['CONFIRMED', 'مؤكد'],
  ['RESCHEDULE_PROPOSED', 'موعد بديل مقترح'],
  ['CHECKED_IN', 'تم تسجيل الوصول'],
  ['IN_PROGRESS', 'قيد التنفيذ'],
  ['COMPLETED', 'مكتمل'],
  ['REJECTED', 'مرفوض'],
  ['CANCELLED', 'ملغي'],
  ['NO_SHOW', 'لم يحضر العميل'],
])

export const appointmentStatusLabel = (status: string) => statusLabels.get(status) ?? status

/** Where it stands, with the reason why it ended. */
export const stateOf = ({ status, rejectionReason, cancellationReason }: Appointment) =>
  [appointmentStatusLabel(status), rejectionReason || cancellationReason].filter(Boolean).join(': ')

export const serviceLocationLabel = ({ isAtCustomer, isInWorkshop }: Appointment) =>
  isAtCustomer ? 'في موقع العميل' : isInWorkshop ? 'داخل الورشة' : 'مكان التنفيذ غير محدد'

/** A time without a zone is the workshop's own. */
export const momentOf = (text: string) => toDate(/[T ][\d:.]+$/.test(text) ? `${text}+03:00` : text)

/** On the workshop's clock, so that both sides read the same hour wherever their devices believe themselves to be. */
export function dateTimeLabel(text: string) {
  const moment = momentOf(text)
  return moment ? `${adenDay(moment)}  ${adenTime(moment)}` : text || 'غير محدد'
}

/** Whether its hour has come. Before that nobody is late for it. */
export function hasBegun({ startsAt }: Pick<Appointment, 'startsAt'>, now = serverNow()) {
  const moment = momentOf(startsAt)
  return !moment || moment <= now
}

/** Its day on the workshop's clock, told from today's. */
export function dayOf({ startsAt }: Pick<Appointment, 'startsAt'>, now = serverNow()) {
  const [day, today] = [adenDay(momentOf(startsAt) ?? now), adenDay(now)]
  return day === today ? 'today' : day < today ? 'past' : 'ahead'
}

export const adenIso = (day: string, time: string) => `${day}T${time}:00+03:00`

/*
 * Manages the bookable time slots of workshop branches. Starting slots are built from a daily
 * pattern, and later ones pass through `saveSlot`, which checks the input, the capacity, the
 * service, the technician and overlaps before storing anything. Bookings are not kept on a slot
 * but counted from the claims on each read. Moments are stored as UTC text of one format, so
 * comparing strings also compares times.
 */
import type { Access } from '../../server/access'
import { invalid, refuse, textOf } from '../../server/reply'
import { minutes, nextId, perWorld, type World } from '../../server/world'
import type { Sent } from '../organizations/sent'
import { claims } from './claims'
import { dayFromToday, isDay, isTime, momentOf, weekDayOf } from './clock'
import { isOfferedAt, serviceWithId } from './services'
import { technicianWithId, whyUnavailable } from './technicians'

const statuses = ['AVAILABLE', 'FULL', 'CLOSED'] as const

export interface Slot {
  id: number
  organizationId: number
  branchId: number
  serviceId: number
  technicianId: number | null
  startAt: string
  endAt: string
  capacity: number
  /** What the workshop chose; `slotStatusOf` also counts the bookings. */
  status: (typeof statuses)[number]
}

type DailySlot = [
  branch: number,
  service: number,
  technician: number | null,
  time: string,
  length: number,
  places: number,
]

const dailySlots: DailySlot[] = [
  [211, 1, null, '08:30', 30, 3],
  [211, 2, 1, '09:30', 60, 1],
  [211, 3, 2, '10:30', 45, 1],
  [211, 1, 1, '11:00', 30, 1],
  [211, 4, 1, '14:00', 120, 1],
  [211, 1, null, '16:30', 30, 2],
  [212, 1, null, '09:00', 30, 2],
  [212, 2, 3, '15:00', 60, 1],
  [221, 6, 7, '09:00', 60, 2],
  [231, 7, 8, '10:00', 60, 2],
]

/**
 * Applies by start time to today's slots in every branch; nothing matches when today is Friday, as
 * that day gets no slots.
 */
const takenToday: Record<string, Slot['status']> = { '14:00': 'FULL', '15:00': 'CLOSED' }

/** Every day but Friday, from a week ago to two weeks ahead. */
export const slots = perWorld(world => {
  // Ids follow the length of the list. The organization is the branch number without its last
  // digit, so 211 belongs to 21.
  const all: Slot[] = []
  for (let offset = -7; offset <= 14; offset++) {
    const day = dayFromToday(world, offset)
    if (weekDayOf(day) === 5) continue
    for (const [branchId, serviceId, technicianId, time, length, capacity] of dailySlots) {
      const startAt = momentOf(day, time)
      all.push({
        id: all.length + 1,
        organizationId: Math.trunc(branchId / 10),
        branchId,
        serviceId,
        technicianId,
        startAt,
        endAt: new Date(Date.parse(startAt) + minutes(length)).toISOString(),
        capacity,
        status: (offset === 0 && takenToday[time]) || 'AVAILABLE',
      })
    }
  }
  return all
})

/**
 * Claims that no longer hold a place, such as cancelled bookings, are left out, so their places
 * become free again.
 */
export const bookedCountOf = (world: World, slot: Slot) =>
  claims(world).filter(claim => claim.slotId === slot.id && claim.holdsPlace).length

/**
 * Only an available slot can turn full by counting. One the workshop set to 'FULL' or 'CLOSED'
 * keeps that status however few bookings it has.
 */
export const slotStatusOf = (world: World, slot: Slot) =>
  slot.status === 'AVAILABLE' && bookedCountOf(world, slot) >= slot.capacity ? 'FULL' : slot.status

export const slotsSeenBy = (world: World, access: Access) =>
  slots(world).filter(one => one.organizationId === access.organization.id && access.sees(one.branchId))

/** Adds a slot, or replaces the values of the given one. */
export function saveSlot(world: World, access: Access, sent: Sent, old?: Slot) {
  const branch = access.branch(sent.branchId, 'manage')
  const service = serviceWithId(world, access, sent.serviceId)
  const technician = sent.technicianId ? technicianWithId(world, access, sent.technicianId) : null
  const [day, start, end] = [textOf(sent.date), textOf(sent.startTime), textOf(sent.endTime)]
  // Both times must have passed `isTime` for the text comparison to be right. A slot lies within
  // one day, so 23:30 to 00:30 is refused.
  if (!isDay(day) || !isTime(start) || !isTime(end) || end <= start) invalid('تحقق من يوم الموعد ووقته')
  const slot: Slot = {
    id: old?.id ?? nextId(world),
    organizationId: access.organization.id,
    branchId: branch.id,
    serviceId: service.id,
    technicianId: technician?.id ?? null,
    startAt: momentOf(day, start),
    endAt: momentOf(day, end),
    capacity: Number(sent.capacity),
    status: statuses.find(status => status === sent.status) ?? 'AVAILABLE',
  }
  // The negated form also catches a capacity that is not a number, since NaN fails every
  // comparison. An edited slot with 2 places taken cannot go down to 1.
  if (!(slot.capacity >= Math.max(1, bookedCountOf(world, slot)))) invalid('السعة أقل من عدد الحجوزات القائمة')
  // Applies to new slots only, so one that has already started can still be edited.
  if (!old && slot.startAt <= world.now().toISOString()) invalid('اختر وقتًا مستقبليًا للموعد')
  // Closing skips these checks; otherwise an archived service or a technician on leave would keep
  // a slot from being closed.
  if (slot.status !== 'CLOSED') {
    if (service.status !== 'ACTIVE' || !isOfferedAt(service, branch.id)) invalid('الخدمة غير متاحة في هذا الفرع')
    if (technician && technician.branchId !== branch.id) invalid('الفني لا يعمل في هذا الفرع')
    const reason = technician && whyUnavailable(technician, slot.startAt, slot.endAt)
    if (reason) refuse(409, 'TECHNICIAN_UNAVAILABLE', reason)
    if (slots(world).some(other => collide(slot, other)))
      refuse(409, 'SLOT_OVERLAPS', 'يوجد موعد آخر يتعارض مع هذا الوقت.')
  }
  // The given slot keeps its identity and id, so claims that point to it still match.
  if (old) return Object.assign(old, slot)
  slots(world).push(slot)
  return slot
}

/**
 * One technician cannot be in two slots at once, whatever the branch or service. Slots without a
 * technician clash only for the same service in the same branch. Touching ends are fine: 09:30 to
 * 10:30 and 10:30 to 11:15 do not collide.
 */
function collide(slot: Slot, other: Slot) {
  if (other.id === slot.id || other.status === 'CLOSED' || other.technicianId !== slot.technicianId) return false
  const isSameWork = slot.technicianId || (other.branchId === slot.branchId && other.serviceId === slot.serviceId)
  return isSameWork && other.startAt < slot.endAt && slot.startAt < other.endAt
}

export function removeSlot(world: World, slot: Slot) {
  // Any claim keeps the slot, even one that holds no place, because its `slotId` must still lead
  // somewhere.
  if (claims(world).some(claim => claim.slotId === slot.id)) slot.status = 'CLOSED'
  else slots(world).splice(slots(world).indexOf(slot), 1)
}

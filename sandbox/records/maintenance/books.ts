/*
 * Keeps the appointments and repairs of each world and answers who may see which. Other code reads
 * the two lists through `appointments` and `repairs`, narrows them to a viewer or a customer, then
 * picks one record by id from the narrowed list. On loading, the module also registers two
 * callbacks: one reports what bookings and repairs claim of branches, technicians and slots, the
 * other lengthens both lists with more seed data.
 */
import { seedMaintenance, seedMoreMaintenance } from '../../seed/maintenance'
import type { Access } from '../../server/access'
import { addLongList } from '../../server/long-lists'
import { refuse } from '../../server/reply'
import { perWorld, type World } from '../../server/world'
import { isCalled } from '../trade'
import { addClaims } from '../workshop/claims'
import { dayFromToday, dayOf } from '../workshop/clock'
import { type Appointment, holdsPlace, isAwaited } from './appointment'
import { isUnderWay } from './repair'

const books = perWorld(seedMaintenance)

/** The newest first. */
export const appointments = (world: World) => books(world).appointments
/** The newest first. */
export const repairs = (world: World) => books(world).repairs

/**
 * The organisation must match and the branch must be visible to the viewer. Repairs are judged by
 * their booking, so both kinds of record follow one rule.
 */
const isSeen = (access: Access, booking: Appointment) =>
  booking.organizationId === access.organization.id && access.sees(booking.branchId)

export const appointmentsSeenBy = (world: World, access: Access) =>
  appointments(world).filter(one => isSeen(access, one))
export const repairsSeenBy = (world: World, access: Access) => repairs(world).filter(one => isSeen(access, one.booking))
export const appointmentsOf = (world: World, personId: string) =>
  appointments(world).filter(one => one.customerId === personId)
export const repairsOf = (world: World, personId: string) =>
  repairs(world).filter(one => one.booking.customerId === personId)

/** Today's and what is to come, the next ones first; after them the past, the latest first. */
export function nextFirst(world: World, bookings: Appointment[]) {
  const today = dayFromToday(world)
  const isPast = (one: Appointment) => dayOf(one.startsAt) < today
  // Sorted on a copy, because `sort` works in place and would reorder the caller's list.
  const inTime = [...bookings].sort((one, other) => one.startsAt.localeCompare(other.startsAt))
  // If today is the 10th, bookings on the 8th, 9th, 10th and 12th come out as 10, 12, 9, 8. Whole
  // days are compared, so a booking from earlier today still counts as today's.
  return [...inTime.filter(one => !isPast(one)), ...inTime.filter(isPast).reverse()]
}

export const appointmentAmong = (list: Appointment[], id: unknown) =>
  list.find(isCalled(id)) ?? refuse(404, 'BOOKING_NOT_FOUND', 'الحجز غير موجود')
export const repairAmong = (list: ReturnType<typeof repairs>, id: unknown) =>
  list.find(isCalled(id)) ?? refuse(404, 'MAINTENANCE_ORDER_NOT_FOUND', 'أمر الصيانة غير موجود')

export function requireVersion(record: { statusVersion: number }, sent: unknown) {
  // The comparison is strict: a missing version, or "3" sent as text for 3, is refused as stale.
  if (sent !== record.statusVersion)
    refuse(409, 'STALE_VERSION', 'تغيّرت البيانات منذ فتح الصفحة. راجع آخر حالة ثم حاول مرة أخرى.')
}

// A repair makes one claim with no technician and one for each technician, so technicians 4 and 7
// give three claims. The `null` entry lets a repair claim its branch before anybody is assigned.
addClaims(world => [
  ...appointments(world).map(one => ({
    branchId: one.branchId,
    serviceId: one.serviceId,
    technicianId: one.technicianId,
    slotId: one.slotId,
    holdsPlace: holdsPlace(one),
    isOpen: isAwaited(one) || one.status === 'CHECKED_IN',
  })),
  ...repairs(world).flatMap(one =>
    [null, ...one.technicianIds].map(technicianId => ({
      branchId: one.booking.branchId,
      technicianId,
      isOpen: isUnderWay(one),
    })),
  ),
])

addLongList(world => {
  const more = seedMoreMaintenance(world)
  appointments(world).push(...more.appointments)
  repairs(world).push(...more.repairs)
})

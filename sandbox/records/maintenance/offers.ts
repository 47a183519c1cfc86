/*
 * Works out what a customer can book: which workshops are open, which of their services and
 * branches are on offer, and which slots of a day remain. `offerOf` settles the workshop, service
 * and branches; `freeSlots` then takes a service and one branch and tests each slot against the
 * branch's settings, its daily capacity and its technicians. Nothing is stored here: each answer
 * is computed afresh from the slots and from the appointments that hold a place.
 */
import { type Branch, type Organization, organizations } from '../../seed/providers/organizations'
import { refuse } from '../../server/reply'
import { days, fromNow, minutes, type World } from '../../server/world'
import { mayTrade } from '../organizations/subscriptions'
import { isCalled } from '../trade'
import { settingsOf } from '../workshop/branch-settings'
import { dayOf } from '../workshop/clock'
import { isOfferedAt, type Service, services } from '../workshop/services'
import { type Slot, slotStatusOf, slots } from '../workshop/slots'
import { technicians, whyUnavailable } from '../workshop/technicians'
import { holdsPlace } from './appointment'
import { appointments } from './books'

export const openWorkshops = (world: World) =>
  organizations(world).filter(one => one.type === 'WORKSHOP' && mayTrade(world, one))

export const openWorkshop = (world: World, id: unknown) =>
  openWorkshops(world).find(isCalled(id)) ?? refuse(404, 'WORKSHOP_NOT_FOUND', 'الورشة غير موجودة')

export const offeredServices = (world: World, workshop: Organization) =>
  services(world).filter(one => one.organizationId === workshop.id && one.status === 'ACTIVE')

/** The service that a customer names, and the branches where it can be booked. */
export function offerOf(world: World, { organizationId, serviceId }: Record<string, unknown>) {
  const workshop = openWorkshop(world, organizationId)
  // The service is looked for among this workshop's active ones, so another workshop's service id
  // ends in the same 404 as an unknown one.
  const service =
    offeredServices(world, workshop).find(one => String(one.id) === String(serviceId)) ??
    refuse(404, 'SERVICE_NOT_FOUND', 'الخدمة غير متاحة للحجز')
  // The list may come out empty; the service is still returned, and the caller has to deal with
  // having no branch.
  const branches = workshop.branches.filter(
    one =>
      one.isActive &&
      !one.temporarilyClosed &&
      isOfferedAt(service, one.id) &&
      settingsOf(world, one.id).acceptsOnlineBookings,
  )
  return { workshop, service, branches }
}

/**
 * A service without specialties can be done by any active technician of the branch who takes
 * bookings. Otherwise one shared specialty is enough, and so is a slot of the technician's own for
 * this service.
 */
export const bookableTechnicians = (world: World, service: Service, branchId: number | undefined) =>
  technicians(world).filter(
    one =>
      one.branchId === branchId &&
      one.status === 'ACTIVE' &&
      one.acceptsBookings &&
      (!service.specialtyIds.length ||
        one.specialtyIds.some(id => service.specialtyIds.includes(id)) ||
        slots(world).some(slot => slot.technicianId === one.id && slot.serviceId === service.id)),
  )

const placesHeld = (world: World) => appointments(world).filter(holdsPlace)

/**
 * The capacity is shared by all services of the branch. With a capacity of 8, the eighth held
 * place makes the day full; a capacity of 0 makes every day full.
 */
export const isDayFull = (world: World, branch: Branch, day: string) =>
  placesHeld(world).filter(one => one.branchId === branch.id && dayOf(one.startsAt) === day).length >=
  settingsOf(world, branch.id).dailyCapacity

export function freeTechnicians(world: World, service: Service, slot: Slot) {
  // The end is exclusive. For a slot from 09:00 to 10:00, bookings that start at 09:00 or 09:30
  // count as taken, and one that starts at 10:00 does not.
  const taken = placesHeld(world).filter(one => one.startsAt >= slot.startAt && one.startsAt < slot.endAt)
  // A slot with a technician of its own admits just that one; a slot without lets each bookable
  // technician through to the next tests.
  return bookableTechnicians(world, service, slot.branchId).filter(
    one =>
      (slot.technicianId ?? one.id) === one.id &&
      !whyUnavailable(one, slot.startAt, slot.endAt) &&
      // In a slot of their own, a technician takes as many cars as the slot has places.
      !taken.some(other => other.technicianId === one.id && !(slot.technicianId && other.slotId === slot.id)),
  )
}

/** The slots of a day that can still be booked, with the given technician or with any. */
export function freeSlots(world: World, service: Service, branch: Branch, day: string, technicianId = '') {
  const { bookingLeadMinutes, maxAdvanceDays } = settingsOf(world, branch.id)
  // A requested technician must be free. With no request, a slot that names a technician needs
  // that one free, while a slot that names nobody is offered even if no technician is free.
  const isStaffed = (slot: Slot) => {
    const free = freeTechnicians(world, service, slot)
    return technicianId ? free.some(one => String(one.id) === technicianId) : !slot.technicianId || free.length > 0
  }
  if (isDayFull(world, branch, day)) return []
  // Both limits of the booking window are inclusive. `filter` makes a new array, so the sort
  // leaves the world's own slot list in its order. `isStaffed` runs last, just for slots that
  // passed the simpler tests.
  return slots(world)
    .filter(
      slot =>
        slot.branchId === branch.id &&
        slot.serviceId === service.id &&
        dayOf(slot.startAt) === day &&
        slot.startAt >= fromNow(world, minutes(bookingLeadMinutes)) &&
        slot.startAt <= fromNow(world, days(maxAdvanceDays)) &&
        slotStatusOf(world, slot) === 'AVAILABLE' &&
        isStaffed(slot),
    )
    .sort((one, other) => one.startAt.localeCompare(other.startAt))
}

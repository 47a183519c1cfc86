/*
 * Gathers a workshop's dashboard: headline figures, the next bookings and alerts that link to the
 * page where something needs doing. Records come through the access-aware readers first and are
 * then narrowed to the requested branches. The lists built at the top feed both the summary and
 * the alerts, so the two can't disagree. Capabilities decide which alerts and bookings are shown,
 * but leave the summary figures alone.
 */
import { holdsPlace, isAwaited } from '../../records/maintenance/appointment'
import { appointmentsSeenBy, repairsSeenBy } from '../../records/maintenance/books'
import { isUnderWay } from '../../records/maintenance/repair'
import { settingsOf } from '../../records/workshop/branch-settings'
import { dayFromToday, dayOf, timeOf } from '../../records/workshop/clock'
import { isOfferedAt, servicesSeenBy } from '../../records/workshop/services'
import { bookedCountOf, slotsSeenBy } from '../../records/workshop/slots'
import { isOnLeave, techniciansSeenBy } from '../../records/workshop/technicians'
import type { Branch } from '../../seed/providers/organizations'
import type { Access } from '../../server/access'
import type { World } from '../../server/world'
import { partiesOf } from './maintenance'
import { named } from './operations'

/**
 * Gives 0 for an empty list.
 */
const sum = (numbers: number[]) => numbers.reduce((total, one) => total + one, 0)

/** The figures of these branches, from today on over so many days. */
export function dashboardView(world: World, access: Access, branches: Branch[], dayCount: number) {
  const isShown = (record: { branchId: number }) => branches.some(branch => branch.id === record.branchId)
  // The last day is left out: with a dayCount of 7 the period is today and the six days after it.
  const isInPeriod = (moment: string) =>
    dayOf(moment) >= dayFromToday(world) && dayOf(moment) < dayFromToday(world, dayCount)
  const capabilities = {
    services: access.may('workshop.services.manage'),
    bookings: access.may('workshop.bookings.manage'),
    serviceOrders: access.may('workshop.service_orders.manage'),
    technicians: access.may('workshop.technicians.manage'),
  }
  // Those on leave stay in this list, so they count as active technicians and again as on leave.
  const working = techniciansSeenBy(world, access).filter(one => one.status === 'ACTIVE' && isShown(one))
  const onLeave = working.filter(one => isOnLeave(one, world.now()))
  // Closed slots add neither places nor bookings to the utilisation.
  const open = slotsSeenBy(world, access).filter(
    one => one.status !== 'CLOSED' && isShown(one) && isInPeriod(one.startAt),
  )
  // Is 0 without open slots, and the utilisation below then stops at that 0 instead of dividing by
  // it. With 40 places and 12 booked it gives 30.
  const places = sum(open.map(slot => slot.capacity))
  // Not limited to the period: pending bookings count whatever their date, and only the upcoming
  // ones are narrowed further.
  const booked = appointmentsSeenBy(world, access).filter(one => isShown(one) && holdsPlace(one))
  const pending = booked.filter(one => one.status === 'PENDING')
  // The filter returns a new array, so sorting it leaves the order of the booked list alone.
  const upcoming = booked
    .filter(one => isAwaited(one) && isInPeriod(one.startsAt))
    .sort((one, other) => one.startsAt.localeCompare(other.startsAt))

  // A service offered at several of the branches counts once.
  const activeServices = servicesSeenBy(world, access).filter(
    service => service.status === 'ACTIVE' && branches.some(branch => isOfferedAt(service, branch.id)),
  ).length
  // The list stops at eight bookings while its count covers them all. An alert whose condition
  // fails leaves false or 0 in the array, which the final filter removes. The missing-slots alert
  // waits until there is an active service, so a new workshop is first asked to add one. The
  // branch filter offers the active branches of the access, not just those requested.
  return {
    workshop: { name: access.organization.name },
    filters: { branches: access.branches.filter(branch => branch.isActive).map(named) },
    capabilities,
    summary: {
      activeServices,
      todayBookings: booked.filter(one => dayOf(one.startsAt) === dayFromToday(world)).length,
      upcomingBookings: upcoming.length,
      pendingBookings: pending.length,
      activeOrders: repairsSeenBy(world, access).filter(one => isShown(one.booking) && isUnderWay(one)).length,
      activeTechnicians: working.length,
      techniciansOnLeave: onLeave.length,
      dailyCapacity: sum(branches.map(branch => settingsOf(world, branch.id).dailyCapacity)),
      capacityUtilization: places && (100 * sum(open.map(slot => bookedCountOf(world, slot)))) / places,
    },
    upcomingBookings: (capabilities.bookings ? upcoming.slice(0, 8) : []).map(one => ({
      ...partiesOf(world, one),
      status: one.status,
      scheduledAt: `${dayOf(one.startsAt)} ${timeOf(one.startsAt)}`,
    })),
    alerts: [
      capabilities.bookings &&
        pending.length > 0 && {
          title: 'حجوزات جديدة',
          message: `حجوزات بانتظار الرد: ${pending.length}`,
          route: '/workshop/bookings',
        },
      capabilities.services &&
        !activeServices && {
          title: 'لا توجد خدمات',
          message: 'أضف أول خدمة، ثم المواعيد التي تُحجز لها.',
          route: '/workshop/services',
        },
      capabilities.bookings &&
        activeServices > 0 &&
        !places && {
          title: 'لا توجد مواعيد متاحة',
          message: 'أضف مواعيد ليتمكن العملاء من الحجز.',
          route: '/workshop/booking-slots',
        },
      capabilities.technicians &&
        onLeave.length > 0 && {
          title: 'فنيون في إجازة اليوم',
          message: onLeave.map(one => one.name).join('، '),
          route: '/workshop/technicians',
        },
    ].filter(Boolean),
  }
}

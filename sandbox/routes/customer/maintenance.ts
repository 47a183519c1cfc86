import type { Context, Hono } from 'hono'
import { bookedCar } from '../../records/maintenance/appointment'
import { answerNewTime, book, cancelOwnBooking } from '../../records/maintenance/booking-steps'
import { appointmentAmong, appointmentsOf, nextFirst, repairAmong, repairsOf } from '../../records/maintenance/books'
import {
  bookableTechnicians,
  freeSlots,
  freeTechnicians,
  isDayFull,
  offeredServices,
  offerOf,
  openWorkshop,
  openWorkshops,
} from '../../records/maintenance/offers'
import { stageOf } from '../../records/maintenance/repair'
import { answerEstimate, rateRepair } from '../../records/maintenance/repair-steps'
import { isCalled } from '../../records/trade'
import { settingsOf } from '../../records/workshop/branch-settings'
import { dayOf, isDay } from '../../records/workshop/clock'
import { serviceName } from '../../records/workshop/services'
import { savedVehicles } from '../../seed/catalog/vehicles'
import { reviewsOf } from '../../seed/messages/reviews'
import { kilometres } from '../../seed/places'
import type { Branch, Organization } from '../../seed/providers/organizations'
import { invalid, numberIn, readBody, reply } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import { days, type World } from '../../server/world'
import { customerBookingView, customerRepairView, serviceRecordOf } from '../../views/workshop/maintenance'
import { named } from '../../views/workshop/operations'

const bookings = '/customer/workshop-appointments'
const orders = '/customer/maintenance-orders'

const serviceRows = (world: World, workshop: Organization) =>
  offeredServices(world, workshop).map(service => {
    const { id, durationMinutes, priceType, price, minPrice } = service
    return { id: String(id), name: serviceName(service), durationMinutes, priceType, price, minPrice, currency: 'YER' }
  })

export function workshopDirectoryRoutes(app: Hono, world: World) {
  function branchRow(c: Context, branch: Branch) {
    const [latitude, longitude] = [numberIn(c, 'latitude'), numberIn(c, 'longitude')]
    const distanceKm = latitude && longitude ? kilometres(branch, { latitude, longitude }) : null
    return { ...named(branch), cityId: branch.cityId, phone: branch.phone, email: branch.email, distanceKm }
  }
  const branchRows = (c: Context, workshop: Organization) =>
    workshop.branches.filter(one => one.isActive).map(one => branchRow(c, one))

  app.get('/workshops/directory', c => {
    const [cityId, radiusKm, q = ''] = [numberIn(c, 'cityId'), numberIn(c, 'radiusKm'), c.req.query('q')]
    const isNear = (branch: ReturnType<typeof branchRow>) =>
      radiusKm && branch.distanceKm !== null ? branch.distanceKm <= radiusKm : !cityId || branch.cityId === cityId
    const rows = openWorkshops(world)
      .filter(one => [one, ...serviceRows(world, one)].some(({ name }) => name.includes(q)))
      .map(one => {
        const branches = branchRows(c, one)
        const distances = branches.flatMap(branch => branch.distanceKm ?? [])
        const distanceKm = distances.length ? Math.min(...distances) : null
        const { rating } = reviewsOf(world, 'WORKSHOP', one.id)
        return { ...named(one), publicId: one.publicId, rating, distanceKm, branches }
      })
      .filter(row => row.branches.some(isNear))
    return reply(
      c,
      rows.sort((one, other) => (one.distanceKm ?? 0) - (other.distanceKm ?? 0)),
    )
  })

  app.get('/workshops/directory/:id', c => {
    const workshop = openWorkshop(world, c.req.param('id'))
    return reply(c, {
      displayName: workshop.name,
      profile: { description: workshop.description },
      branches: branchRows(c, workshop),
      workshopServices: serviceRows(world, workshop),
    })
  })
}

export function customerMaintenanceRoutes(app: Hono, world: World) {
  const caller = (c: Context) => signedIn(world, c).person
  const bookingIn = (c: Context) => appointmentAmong(appointmentsOf(world, caller(c).id), c.req.param('id'))
  const repairIn = (c: Context) => repairAmong(repairsOf(world, caller(c).id), c.req.param('id'))

  app.get(`${bookings}/catalog`, c => {
    caller(c)
    const id = c.req.query('organizationId')
    const rows = openWorkshops(world)
      .filter(one => !id || isCalled(id)(one))
      .map(one => ({ ...named(one), services: serviceRows(world, one) }))
    return reply(
      c,
      rows.filter(row => row.services.length),
    )
  })

  app.get(`${bookings}/options`, c => {
    const cars = savedVehicles(world).get(caller(c).id) ?? []
    const { service, branches } = offerOf(world, c.req.query())
    const branch = branches.find(isCalled(c.req.query('branchId'))) ?? branches[0]
    return reply(c, {
      branches: branches.map(one => ({
        ...named(one),
        allowTechnicianSelection: settingsOf(world, one.id).allowTechnicianSelection,
      })),
      vehicles: cars.map(car => ({ ...bookedCar(car), isDefault: car.is_default })),
      technicians: bookableTechnicians(world, service, branch?.id).map(named),
      service: { requiresVehicle: service.requiresDiagnosis },
    })
  })

  app.get(`${bookings}/availability`, c => {
    caller(c)
    const { branchId, date = '', technicianId } = c.req.query()
    const { service, branches } = offerOf(world, c.req.query())
    const branch = branches.find(isCalled(branchId)) ?? invalid('الفرع لا يستقبل هذا الحجز')
    if (!isDay(date)) invalid('اختر التاريخ')
    const dayRow = (day: string) => ({
      date: day,
      reason: isDayFull(world, branch, day) ? 'DAILY_CAPACITY_REACHED' : null,
      slots: freeSlots(world, service, branch, day, technicianId).map(slot => ({
        bookingSlotId: String(slot.id),
        startsAt: slot.startAt,
        availableTechnicianCount: freeTechnicians(world, service, slot).length,
      })),
    })
    const length = Math.min(14, numberIn(c, 'days') ?? 7)
    return reply(c, { days: Array.from({ length }, (_, n) => dayRow(dayOf(new Date(Date.parse(date) + days(n))))) })
  })

  app.post(bookings, async c => reply(c, customerBookingView(world, book(world, caller(c), await readBody(c))), 201))

  app.get(bookings, c => {
    const status = c.req.query('status')
    const found = appointmentsOf(world, caller(c).id).filter(one => !status || one.status === status)
    return reply(
      c,
      nextFirst(world, found).map(one => customerBookingView(world, one)),
    )
  })

  app.get(`${bookings}/:id`, c => reply(c, customerBookingView(world, bookingIn(c))))

  app.patch(`${bookings}/:id/cancel`, async c => {
    cancelOwnBooking(world, bookingIn(c), caller(c), await readBody(c))
    return reply(c, {})
  })

  app.post(`${bookings}/:id/reschedule-proposals/:proposal/respond`, async c => {
    answerNewTime(world, bookingIn(c), c.req.param('proposal'), caller(c), await readBody(c))
    return reply(c, {})
  })

  app.get(orders, c => {
    const status = c.req.query('status')
    const found = repairsOf(world, caller(c).id).filter(one => !status || stageOf(one) === status)
    return reply(
      c,
      found.map(one => customerRepairView(world, one)),
    )
  })

  app.get(`${orders}/vehicle-history/:vehicle`, c => {
    const own = repairsOf(world, caller(c).id).filter(one => one.booking.vehicle?.id === c.req.param('vehicle'))
    return reply(c, { records: own.flatMap(one => serviceRecordOf(world, one) ?? []) })
  })

  app.get(`${orders}/:id`, c => reply(c, customerRepairView(world, repairIn(c))))

  app.post(`${orders}/:id/estimates/:estimate/respond`, async c => {
    answerEstimate(world, repairIn(c), c.req.param('estimate'), caller(c), await readBody(c))
    return reply(c, {})
  })

  app.post(`${orders}/:id/rating`, async c => {
    rateRepair(world, repairIn(c), caller(c), await readBody(c))
    return reply(c, {})
  })
}

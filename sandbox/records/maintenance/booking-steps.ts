/*
 * Carries a booking from the customer's request through the workshop's steps to its end. Changes
 * of status after creation pass through moveBooking, which keeps version and history in step, and
 * the other side is then notified. The steps on an existing booking check the caller's version
 * first, then whether the step fits the present status. Input is checked before the booking
 * changes, so a refusal leaves it as it was.
 */
import { savedVehicles } from '../../seed/catalog/vehicles'
import { files } from '../../seed/files'
import type { Person } from '../../seed/people'
import { forgetWrite } from '../../server/calls'
import { invalid, refuse, textOf } from '../../server/reply'
import { nextId, type World } from '../../server/world'
import type { Sent } from '../organizations/sent'
import { settingsOf } from '../workshop/branch-settings'
import { dayOf, timeOf } from '../workshop/clock'
import { serviceName } from '../workshop/services'
import { slots } from '../workshop/slots'
import { type Appointment, type AppointmentStatus, bookedCar, isAwaited, newAppointment } from './appointment'
import { appointments, requireVersion } from './books'
import { freeSlots, offerOf } from './offers'
import { staffFor, tellCustomer, tellWorkshop } from './tell'

/**
 * Selects the staff who are notified and who may read the customer's attachments.
 */
const right = 'workshop.bookings.manage'

/**
 * It never returns, so it can stand after `??` where a value is needed.
 */
const wrongStep = (): never => refuse(409, 'WRONG_STEP', 'لا يمكن تنفيذ هذا الإجراء في حالة الحجز الحالية.')

/**
 * startsAt can be given separately because a proposed time is announced before the booking takes
 * it over.
 */
const news = (booking: Appointment, event: string, title: string, startsAt = booking.startsAt) => ({
  eventKey: `WORKSHOP_BOOKING_${event}`,
  title,
  body: `الحجز ${booking.publicId} يوم ${dayOf(startsAt)} الساعة ${timeOf(startsAt)}`,
  data: { booking_id: booking.id },
})

/** The caller's own uploads among the identifiers that were sent. */
export const uploadsIn = (world: World, by: Person, ids: unknown) =>
  (Array.isArray(ids) ? ids : []).map(id => {
    // A file of someone else gets the same refusal as one that does not exist.
    const file = files(world).get(textOf(id))
    return file?.ownerId === by.id ? file : invalid('أحد المرفقات غير موجود')
  })

// The app makes a booking's idempotency key of workshop, service and slot. Once the booking has left its slot, the
// same key must make a new one.
const freeKey = (world: World, { customerId, slotId }: Appointment) =>
  forgetWrite(world, customerId, key => key.includes(' workshop-appointment-') && key.endsWith(`-${slotId}`))

export function moveBooking(world: World, booking: Appointment, status: AppointmentStatus, by: Person, note = '') {
  booking.status = status
  // Raised even if the status is unchanged, as when the technician departs, so a screen loaded
  // earlier holds an outdated version.
  booking.statusVersion += 1
  booking.history.push({ status, actorName: by.name, note, createdAt: world.now().toISOString() })
  if (status !== 'CANCELLED' && status !== 'REJECTED') return
  booking.reason = note
  // Closes an open proposal, so that answerNewTime can no longer find it and revive the booking.
  for (const proposal of booking.proposals) if (proposal.status === 'PENDING_CUSTOMER') proposal.status = 'CANCELLED'
  freeKey(world, booking)
}

export function book(world: World, customer: Person, sent: Sent) {
  const { workshop, service, branches } = offerOf(world, sent)
  const branch = branches.find(one => String(one.id) === textOf(sent.branchId)) ?? invalid('الفرع لا يستقبل هذا الحجز')
  // The time must match as well as the identifier, so the customer gets the time that was on the
  // screen or a refusal.
  const slot =
    slots(world).find(
      one =>
        String(one.id) === textOf(sent.bookingSlotId) &&
        one.branchId === branch.id &&
        one.serviceId === service.id &&
        one.startAt === sent.startsAt,
    ) ?? invalid('الموعد المختار لا يطابق الفرع والخدمة. اختر موعدًا آخر.')
  const technicianId = textOf(sent.technicianId)
  // `includes` compares by identity: freeSlots has to give the very objects of slots(world), not
  // copies.
  if (!freeSlots(world, service, branch, dayOf(slot.startAt), technicianId).includes(slot))
    refuse(409, 'SLOT_TAKEN', 'هذا الموعد لم يعد متاحًا. اختر موعدًا آخر.')
  const car = savedVehicles(world)
    .get(customer.id)
    ?.find(one => one.id === textOf(sent.vehicleId))
  // A car is optional unless the service requires diagnosis, but an identifier that was sent must
  // be one of the customer's cars.
  if (!car && (sent.vehicleId || service.requiresDiagnosis)) invalid('اختر السيارة المطلوبة لهذه الخدمة')
  // Checked before the booking is made, so a wrong attachment books nothing.
  const photos = uploadsIn(world, customer, sent.attachmentFileIds)
  const status = settingsOf(world, branch.id).autoConfirmBookings ? 'CONFIRMED' : 'PENDING'
  const createdAt = world.now().toISOString()
  // The first history entry is written here instead of by moveBooking, so the version stays at 1.
  const booking = newAppointment(nextId(world), {
    organizationId: workshop.id,
    branchId: branch.id,
    serviceId: service.id,
    technicianId: Number(technicianId) || slot.technicianId,
    slotId: slot.id,
    customerId: customer.id,
    vehicle: car ? bookedCar(car) : null,
    startsAt: slot.startAt,
    createdAt,
    status,
    problemDescription: textOf(sent.problemDescription),
    customerNote: textOf(sent.customerNote),
    fileIds: photos.map(file => file.id),
    history: [{ status, actorName: customer.name, note: '', createdAt }],
  })
  appointments(world).unshift(booking)
  // The files belong to the customer; the staff are added as readers once there is a booking to
  // find them by.
  for (const file of photos) file.readers.push(...staffFor(world, booking, right).map(one => one.personId))
  tellWorkshop(world, booking, right, news(booking, 'CREATED', `حجز جديد: ${serviceName(service)}`))
  return booking
}

/** A step of the workshop, named as in its path. */
export function workBooking(world: World, booking: Appointment, action: string, by: Person, sent: Sent) {
  requireVersion(booking, sent.statusVersion)
  // Kept from before the move: `move` compares with it after booking.status has changed, to
  // announce UPDATED when the status stayed the same.
  const { status } = booking
  const isAtCustomer = booking.serviceLocation === 'CUSTOMER_LOCATION'
  const isConfirmed = status === 'CONFIRMED'
  const isOpen = isConfirmed || status === 'PENDING'
  // A function, so that a reason is demanded only by the steps that need one. It is evaluated
  // before `move` runs, and a missing reason changes nothing.
  const reason = () => textOf(sent.reason) || invalid('اكتب السبب')
  const move = (to: AppointmentStatus, title: string, note = '', startsAt?: string) => {
    moveBooking(world, booking, to, by, note)
    tellCustomer(world, booking, news(booking, to === status ? 'UPDATED' : to, title, startsAt))
  }

  // Each step returns when its name and the booking's state both fit. Anything else falls through
  // to the refusal before rescheduling.
  if (action === 'accept' && status === 'PENDING') return move('CONFIRMED', 'تم تأكيد حجزك')
  if (action === 'reject' && status === 'PENDING') return move('REJECTED', 'اعتذرت الورشة عن حجزك', reason())
  if (action === 'cancel' && isAwaited(booking)) return move('CANCELLED', 'ألغت الورشة حجزك', reason())
  if (action === 'no-show' && isConfirmed) return move('NO_SHOW', 'فات موعد حجزك')
  if (action === 'check-in' && isConfirmed && !isAtCustomer) return move('CHECKED_IN', 'تم تسجيل وصولك')
  // Requires an empty visitStatus, so the departure cannot be reported twice.
  if (action === 'depart' && isConfirmed && isAtCustomer && !booking.visitStatus) {
    booking.visitStatus = 'ON_THE_WAY'
    return move(status, 'الفني في الطريق إليك', 'بدأ الفني التوجه للعميل')
  }
  // For a visit this takes the place of check-in, which is closed to bookings at the customer's
  // location.
  if (action === 'arrive' && isConfirmed && booking.visitStatus === 'ON_THE_WAY') {
    booking.visitStatus = 'ARRIVED'
    return move('CHECKED_IN', 'وصل الفني', textOf(sent.arrivalReference))
  }
  if (action === 'set-service-location' && isOpen) {
    const place = (['WORKSHOP', 'CUSTOMER_LOCATION'] as const).find(one => one === sent.serviceLocation)
    booking.serviceLocation = place ?? invalid('اختر مكان التنفيذ')
    // Back in the workshop there is no journey; clearing it lets a later visit start again with
    // depart.
    if (place === 'WORKSHOP') booking.visitStatus = null
    return move(status, 'تم تحديد مكان تنفيذ الخدمة', place === 'WORKSHOP' ? 'داخل الورشة' : 'في موقع العميل')
  }
  // RESCHEDULE_PROPOSED is not open, so a second proposal has to wait for the answer to the first.
  if (action !== 'reschedule' || !isOpen) wrongStep()
  const moment = new Date(textOf(sent.startsAt))
  // Written as a negation so that an unreadable date, which compares as false, is refused too.
  if (!(moment > world.now())) invalid('اختر وقتًا مستقبليًا للموعد البديل')
  const proposal = { startsAt: moment.toISOString(), reason: reason(), statusBefore: status }
  booking.proposals.push({ id: nextId(world), status: 'PENDING_CUSTOMER', ...proposal })
  // The booking keeps its own startsAt until the customer accepts; only the notice shows the
  // proposed time.
  move('RESCHEDULE_PROPOSED', 'اقترحت الورشة موعدًا بديلًا', proposal.reason, proposal.startsAt)
}

export function cancelOwnBooking(world: World, booking: Appointment, by: Person, sent: Sent) {
  requireVersion(booking, sent.statusVersion)
  if (!isAwaited(booking)) wrongStep()
  moveBooking(world, booking, 'CANCELLED', by, textOf(sent.reason) || invalid('اكتب السبب'))
  tellWorkshop(world, booking, right, news(booking, 'CANCELLED', 'ألغى العميل حجزه'))
}

export function answerNewTime(world: World, booking: Appointment, proposalId: unknown, by: Person, sent: Sent) {
  requireVersion(booking, sent.statusVersion)
  // Only a proposal still waiting can be answered, so a second answer to it is a wrong step.
  const proposal =
    booking.proposals.find(one => String(one.id) === proposalId && one.status === 'PENDING_CUSTOMER') ?? wrongStep()
  if (sent.decision !== 'ACCEPT' && sent.decision !== 'REJECT') invalid('اختر قبول الموعد أو رفضه')
  const accepts = sent.decision === 'ACCEPT'
  const note = accepts ? 'قبل العميل الموعد البديل' : 'رفض العميل الموعد البديل'
  proposal.status = accepts ? 'ACCEPTED' : 'REJECTED'
  if (accepts) {
    // Must run before the slot is replaced, because it looks for the key by the old slotId.
    freeKey(world, booking)
    // The workshop may propose any future time, so there may be no slot for it, and slotId becomes
    // null.
    const slot = slots(world).find(
      one =>
        one.branchId === booking.branchId && one.serviceId === booking.serviceId && one.startAt === proposal.startsAt,
    )
    Object.assign(booking, { startsAt: proposal.startsAt, slotId: slot?.id ?? null })
  }
  // A rejection restores the earlier status but not the version: PENDING at version 1 becomes 2
  // with the proposal and is PENDING again at 3.
  moveBooking(world, booking, accepts ? 'CONFIRMED' : proposal.statusBefore, by, note)
  tellWorkshop(world, booking, right, news(booking, 'UPDATED', note))
}

import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { nothingLeft } from '@/core/http/body'
import { dataOf, rowsOf } from '@/core/http/reply'
import { firstMaps, firstText } from '@/core/read/read'
import { MovedOn, unreadable } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { adenDay } from '@/core/time/aden-time'
import { mostListed } from '../most-listed'
import { unlessBlank, type Versioned } from '../versioned'
import { Appointment, appointmentStatusLabel, canCancel, dateTimeLabel, momentOf } from './appointment'
import { readBookableWorkshop, readBookingDay, readBookingOptions } from './booking-offer'

export type OfferChoice = { organizationId: string; serviceId: string; branchId: string }
export type TimeChoice = OfferChoice & { date: string; technicianId: string }
/** `from` and `to` are days, both included. */
export type AppointmentFilters = { branchId?: string; status?: string; q?: string; from?: string; to?: string }

export interface NewBooking extends OfferChoice {
  /** Empty for any technician. */
  technicianId: string
  vehicleId: string
  slot: { id: string; startsAt: string }
  problemDescription: string
  customerNote: string
  attachmentFileIds: string[]
}

export type AppointmentAction =
  'accept' | 'reject' | 'reschedule' | 'set-service-location' | 'depart' | 'arrive' | 'check-in' | 'no-show' | 'cancel'
export type ActionDetails = { reason?: string; startsAt?: string; arrivalReference?: string; serviceLocation?: string }

const isNow =
  (...statuses: string[]) =>
  ({ status }: Appointment) =>
    statuses.includes(status)

/** Whether a booking shows that the workshop's step was taken, and with these details. */
const hasTaken: Record<AppointmentAction, (now: Appointment, details: ActionDetails) => boolean> = {
  accept: isNow('CONFIRMED'),
  reject: (now, { reason }) => now.status === 'REJECTED' && now.rejectionReason === reason?.trim(),
  reschedule: ({ proposal }, { startsAt = '', reason }) =>
    dateTimeLabel(proposal?.startsAt ?? '') === dateTimeLabel(startsAt) && proposal?.reason === reason?.trim(),
  'set-service-location': (now, { serviceLocation }) =>
    serviceLocation === 'WORKSHOP' ? now.isInWorkshop : now.isAtCustomer,
  depart: now => now.isOnTheWay,
  arrive: isNow('CHECKED_IN', 'IN_PROGRESS'),
  'check-in': isNow('CHECKED_IN', 'IN_PROGRESS'),
  'no-show': isNow('NO_SHOW'),
  cancel: (now, { reason }) => now.status === 'CANCELLED' && now.cancellationReason === reason?.trim(),
}

type Wishes = Pick<NewBooking, 'technicianId' | 'vehicleId' | 'problemDescription' | 'customerNote'>

const isAsWanted = (stored: Appointment, wanted: Wishes) =>
  stored.problemDescription === wanted.problemDescription.trim() &&
  stored.customerNote === wanted.customerNote.trim() &&
  (!stored.vehicle.id || stored.vehicle.id === wanted.vehicleId) &&
  (!wanted.technicianId || stored.technician.id === wanted.technicianId)

const firstStands = (code: string) =>
  `لديك في هذا الموعد الحجز ${code} كما أرسلته من قبل، لا بهذا التعديل. لتغييره ألغِه من حجوزاتك ثم احجز من جديد.`

/** Bookings of workshop services, for the customer who makes them and the workshop that works them. */
export class WorkshopAppointmentsRepository {
  constructor(private readonly api: ApiClient) {}

  async catalog(organizationId = '') {
    const queryParameters = { organizationId: unlessBlank(organizationId) }
    const reply = await this.api.get(ApiEndpoints.customerWorkshopAppointmentCatalog, { queryParameters })
    return rowsOf(reply).map(readBookableWorkshop)
  }

  async options(choice: OfferChoice) {
    const queryParameters = { ...choice, branchId: unlessBlank(choice.branchId) }
    const reply = await this.api.get(ApiEndpoints.customerWorkshopAppointmentOptions, { queryParameters })
    return readBookingOptions(dataOf(reply))
  }

  async availability(choice: TimeChoice) {
    const queryParameters = { ...choice, days: 7, technicianId: unlessBlank(choice.technicianId) }
    const reply = await this.api.get(ApiEndpoints.customerWorkshopAppointmentAvailability, { queryParameters })
    return firstMaps(dataOf(reply), 'days').map(readBookingDay)
  }

  async create({ organizationId, serviceId, branchId, technicianId, slot, ...booking }: NewBooking) {
    const { vehicleId, problemDescription, customerNote, attachmentFileIds, ...rest } = booking
    const wanted = { technicianId, vehicleId, problemDescription, customerNote }
    const data = {
      ...nothingLeft(rest),
      organizationId,
      serviceId,
      branchId,
      technicianId: unlessBlank(technicianId),
      anyTechnician: !technicianId,
      vehicleId: unlessBlank(vehicleId),
      startsAt: slot.startsAt,
      bookingSlotId: unlessBlank(slot.id),
      timezone: 'Asia/Aden',
      problemDescription: unlessBlank(problemDescription),
      customerNote: unlessBlank(customerNote),
      attachmentFileIds,
    }
    const idempotencyKey = `workshop-appointment-${organizationId}-${serviceId}-${slot.id || slot.startsAt}`
    const isThisOne = (one: Appointment) =>
      canCancel(one) &&
      one.service.id === serviceId &&
      one.branch.id === branchId &&
      dateTimeLabel(one.startsAt) === dateTimeLabel(slot.startsAt)
    const standing = (await this.mine().catch(() => [])).find(isThisOne)
    // The key would bring back the answer to the booking that stands, and this correction would pass for saved.
    if (standing && !isAsWanted(standing, wanted))
      throw new ApiException(firstStands(standing.code), { statusCode: 409 })
    // After a lost answer the slot is gone from the offer, and a customer who is not told would book a second one.
    const { id, code } = await createNew(
      async () => {
        const created = dataOf(await this.api.post(ApiEndpoints.customerWorkshopAppointments, { data, idempotencyKey }))
        return { id: firstText(created, 'id'), code: firstText(created, 'code') }
      },
      () => this.mine(),
      one => isThisOne(one) && isAsWanted(one, wanted),
      one => [one.code, one.service.name, dateTimeLabel(one.startsAt)].filter(Boolean).join(' • '),
    )
    return { id, code }
  }

  async mine(status = '') {
    const queryParameters = { status: unlessBlank(status) }
    const reply = await this.api.get(ApiEndpoints.customerWorkshopAppointments, { queryParameters })
    return rowsOf(reply).map(Appointment.fromMap)
  }

  async customerDetail(id: string) {
    return Appointment.fromMap(dataOf(await this.api.get(ApiEndpoints.customerWorkshopAppointment(id))))
  }

  async cancelCustomer({ id, statusVersion }: Versioned, reason: string) {
    const data = { reason: reason.trim(), statusVersion }
    await writeOrConfirm(
      () => this.api.patch(ApiEndpoints.customerWorkshopAppointmentCancel(id), { data }),
      async () => (await this.customerDetail(id)).status === 'CANCELLED',
    )
  }

  async respondToReschedule(
    { id, statusVersion, proposal }: Pick<Appointment, 'id' | 'statusVersion' | 'proposal'>,
    decision: 'ACCEPT' | 'REJECT',
  ) {
    const proposalId = proposal?.id ?? ''
    const path = ApiEndpoints.customerWorkshopAppointmentRescheduleResponse(id, proposalId)
    await writeOrConfirm(
      () => this.api.post(path, { data: { decision, statusVersion } }),
      async () => {
        const now = await this.customerDetail(id)
        if (!now.status) throw unreadable()
        if (now.statusVersion === statusVersion || now.proposal?.id === proposalId) return false
        const time = dateTimeLabel(now.startsAt)
        const isAccepted = time === dateTimeLabel(proposal?.startsAt ?? '')
        if (!canCancel(now) || isAccepted !== (decision === 'ACCEPT'))
          throw new MovedOn(
            `تغيّر الحجز قبل وصول ردّك: موعده الآن ${time}، وحالته «${appointmentStatusLabel(now.status)}».`,
          )
        return true
      },
    )
  }

  async workshopList({ branchId, status, q, from, to }: AppointmentFilters = {}) {
    const queryParameters = {
      branchId: unlessBlank(branchId),
      status: unlessBlank(status),
      from: from ? `${from}T00:00:00.000` : undefined,
      to: to ? `${to}T23:59:59.000` : undefined,
      q: unlessBlank(q),
      limit: mostListed,
    }
    const reply = await this.api.get(ApiEndpoints.workshopAppointments, { queryParameters })
    return rowsOf(reply).map(Appointment.fromWorkshopMap)
  }

  /** All from a day on. A list ends after a hundred, the next ones first, and a busy branch has more ahead. */
  async bookingsAhead({ from, ...filters }: AppointmentFilters & { from: string }) {
    const found = new Map<string, Appointment>()
    for (let day = from; ; ) {
      const next = await this.workshopList({ ...filters, from: day })
      for (const one of next) found.set(one.id, one)
      const last =
        next
          .map(one => adenDay(momentOf(one.startsAt) ?? undefined))
          .sort()
          .at(-1) ?? day
      if (next.length < mostListed || last <= day) return [...found.values()]
      day = last
    }
  }

  async workshopDetail(id: string) {
    return Appointment.fromWorkshopMap(dataOf(await this.api.get(ApiEndpoints.workshopAppointment(id))))
  }

  async workshopAction({ id, statusVersion }: Versioned, action: AppointmentAction, details: ActionDetails = {}) {
    const given = Object.entries(details).map(([name, text]) => [name, unlessBlank(text)])
    const data = { statusVersion, ...Object.fromEntries(given) }
    await writeOrConfirm(
      () => this.api.post(ApiEndpoints.workshopAppointmentAction(id, action), { data }),
      async () => {
        const now = await this.workshopDetail(id)
        if (!now.status) throw unreadable()
        if (now.statusVersion === statusVersion) return false
        if (!hasTaken[action](now, details))
          throw new MovedOn(`تغيّر الحجز أثناء الحفظ، وحالته الآن «${appointmentStatusLabel(now.status)}».`)
        return true
      },
    )
  }
}

export const workshopAppointmentsRepository = new WorkshopAppointmentsRepository(apiClient)

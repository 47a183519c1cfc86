/*
 * Defines the record of a workshop booking, the copy of the car inside it, and the factory that
 * fills in its defaults. The two predicates at the end group the statuses, so that callers need
 * not list them.
 */
import type { SavedVehicle } from '../../seed/catalog/vehicles'

export type AppointmentStatus =
  | 'PENDING'
  | 'CONFIRMED'
  | 'RESCHEDULE_PROPOSED'
  | 'CHECKED_IN'
  | 'IN_PROGRESS'
  | 'COMPLETED'
  | 'REJECTED'
  | 'CANCELLED'
  | 'NO_SHOW'

/** The car as it was when it was booked: its owner may change or remove it later. */
export const bookedCar = (car: SavedVehicle) => ({
  id: car.id,
  nickname: car.nickname,
  make: car.make_name,
  model: car.model_name,
  variant: car.variant_name,
  year: car.year_value,
  plateNumber: car.plate_number,
  vin: car.vin,
})

export interface Appointment {
  id: number
  publicId: string
  organizationId: number
  branchId: number
  serviceId: number
  technicianId: number | null
  /** Nothing once it was moved to a time that no slot offers. */
  slotId: number | null
  customerId: string
  vehicle: ReturnType<typeof bookedCar> | null
  startsAt: string
  createdAt: string
  status: AppointmentStatus
  /**
   * Starts at 1 and rises with each moveBooking, even when the status stays the same. Callers send
   * the number they last saw.
   */
  statusVersion: number
  serviceLocation: 'WORKSHOP' | 'CUSTOMER_LOCATION' | null
  /**
   * Null until the technician departs for the customer.
   */
  visitStatus: 'ON_THE_WAY' | 'ARRIVED' | null
  problemDescription: string
  customerNote: string
  /** Why it was rejected or cancelled. */
  reason: string
  fileIds: string[]
  /**
   * statusBefore is what the booking returns to when the customer rejects the new time.
   */
  proposals: { id: number; status: string; startsAt: string; reason: string; statusBefore: AppointmentStatus }[]
  history: { status: AppointmentStatus; actorName: string; note: string; createdAt: string }[]
}

/**
 * These have no sensible default, so the type makes the caller supply them.
 */
type Essentials = 'organizationId' | 'branchId' | 'serviceId' | 'customerId' | 'startsAt' | 'createdAt'

/**
 * `own` is spread last and so wins over the defaults.
 */
export const newAppointment = (id: number, own: Pick<Appointment, Essentials> & Partial<Appointment>): Appointment => ({
  id,
  publicId: `WB-${id}`,
  technicianId: null,
  slotId: null,
  vehicle: null,
  status: 'PENDING',
  statusVersion: 1,
  serviceLocation: null,
  visitStatus: null,
  problemDescription: '',
  customerNote: '',
  reason: '',
  fileIds: [],
  proposals: [],
  history: [],
  ...own,
})

export const isAwaited = ({ status }: Appointment) => ['PENDING', 'CONFIRMED', 'RESCHEDULE_PROPOSED'].includes(status)
/**
 * COMPLETED and NO_SHOW still count as holding the place.
 */
export const holdsPlace = ({ status }: Appointment) => status !== 'CANCELLED' && status !== 'REJECTED'

/*
 * Shapes bookings and repairs for two readers, the customer and the workshop. Each pair of views
 * shares a set of facts and the parties involved, and the workshop's side passes the parties
 * through a renaming step. Bookings and repairs point to each other: a booking view looks up its
 * repair, and a repair view takes its parties from its booking. Change a shared helper and both
 * readers see it.
 */
import type { Appointment } from '../../records/maintenance/appointment'
import { repairs } from '../../records/maintenance/books'
import {
  dueOf,
  paidOf,
  type Repair,
  repairTotal,
  type Stage,
  stageOf,
  warrantyEndOf,
} from '../../records/maintenance/repair'
import { serviceName, services } from '../../records/workshop/services'
import { technicians } from '../../records/workshop/technicians'
import { files } from '../../seed/files'
import { personWithId } from '../../seed/people'
import { findOrganization } from '../../seed/providers/organizations'
import type { World } from '../../server/world'
import { named } from './operations'

/**
 * Compares strictly, so an id given as text finds nobody. An unknown or missing id gives null.
 */
const technicianOf = (world: World, id: unknown) => named(technicians(world).find(one => one.id === id))

/** Who and what a booking or its repair is about. */
export function partiesOf(world: World, booking: Appointment) {
  // Each lookup below may find nothing, and the view is still built from what remains.
  const organization = findOrganization(world, booking.organizationId)
  const branch = organization?.branches.find(one => one.id === booking.branchId)
  const service = services(world).find(one => one.id === booking.serviceId)
  const customer = personWithId(world, booking.customerId)
  // The branch is an object even when none was found, because spreading null adds nothing; the
  // renaming below reads its fields without a check. Workshop and service can be missing, so they
  // are read with one.
  return {
    workshop: organization && { ...named(organization), status: organization.status },
    branch: { ...named(branch), address: branch?.addressLine },
    service: named(service && { id: service.id, name: serviceName(service) }),
    technician: technicianOf(world, booking.technicianId),
    customer: { name: customer?.name, phone: customer?.phone },
    vehicle: booking.vehicle,
  }
}

/** The workshop's replies use the older names. */
const inWorkshopWords = ({
  workshop,
  branch,
  service,
  technician,
  customer,
  vehicle,
}: ReturnType<typeof partiesOf>) => ({
  organization: { id: workshop?.id, displayName: workshop?.name },
  branch: { id: branch.id, branchName: branch.name, addressLine1: branch.address },
  workshopService: { id: service?.id, nameAr: service?.name },
  technician,
  customer: { fullName: customer.name, phone: customer.phone },
  customerVehicle: vehicle,
})

function bookingFacts(world: World, booking: Appointment) {
  const { status, statusVersion, serviceLocation, problemDescription, customerNote, reason } = booking
  // Matches by identity, not by id: the repair must hold this very booking object, and a copy of
  // it would find no repair.
  const repair = repairs(world).find(one => one.booking === booking)
  // One stored reason serves two keys, and the status decides which of them carries it; the other
  // is null. Proposals go out without statusBefore.
  return {
    id: String(booking.id),
    ...{ status, statusVersion, serviceLocation, problemDescription, customerNote },
    rejectionReason: status === 'REJECTED' ? reason : null,
    cancellationReason: status === 'CANCELLED' ? reason : null,
    compatibilityJson: { mobileVisit: booking.visitStatus && { status: booking.visitStatus } },
    attachments: booking.fileIds.map(id => {
      const file = files(world).get(id)
      // An attachment whose file is gone keeps its id, with name and type undefined.
      return { id, fileName: file?.fileName, mimeType: file?.mimeType }
    }),
    rescheduleProposals: booking.proposals.map(({ statusBefore: _, ...proposal }) => proposal),
    serviceOrder: repair ? { id: String(repair.id) } : null,
  }
}

/**
 * Calls the public id code, and each history status toStatus.
 */
export const customerBookingView = (world: World, booking: Appointment) => ({
  ...bookingFacts(world, booking),
  ...partiesOf(world, booking),
  code: booking.publicId,
  startsAt: booking.startsAt,
  timeline: booking.history.map(({ status, ...entry }) => ({ ...entry, toStatus: status })),
})

/**
 * Carries the same facts as the customer's view under other keys: publicId, scheduledAt and
 * statusTo.
 */
export const workshopBookingView = (world: World, booking: Appointment) => ({
  ...bookingFacts(world, booking),
  ...inWorkshopWords(partiesOf(world, booking)),
  publicId: booking.publicId,
  scheduledAt: booking.startsAt,
  statusHistory: booking.history.map(({ status, ...entry }) => ({ ...entry, statusTo: status })),
})

/**
 * The first technician on the list counts as the primary one, so the order of technicianIds
 * matters. Test result and notes come from the latest quality check and are undefined before the
 * first.
 */
const repairFacts = (world: World, repair: Repair) => ({
  id: String(repair.id),
  statusVersion: repair.statusVersion,
  openedAt: repair.openedAt,
  customerComplaint: repair.customerComplaint,
  primaryTechnician: technicianOf(world, repair.technicianIds[0]),
  testResult: repair.qualityChecks.at(-1)?.testResult,
  qualityNotes: repair.qualityChecks.at(-1)?.notes,
})

export function workshopRepairView(world: World, repair: Repair) {
  const { odometerIn, estimates, media, progressUpdates, partsUsage, qualityChecks, warranty, delivery } = repair
  // Here the status is the stored one and estimates include drafts, unlike in the customer's view.
  // An empty inspection or diagnosis becomes an empty object, so readers can look for text inside
  // it without a null check. Each recorded payment is shown as PAID.
  return {
    ...repairFacts(world, repair),
    ...inWorkshopWords(partiesOf(world, repair.booking)),
    publicId: repair.publicId,
    status: repair.status,
    estimatedAmount: repairTotal(repair),
    compatibilityJson: {
      ...{ odometerIn, estimates, media, progressUpdates, partsUsage, qualityChecks, warranty, delivery },
      inspection: repair.inspection ? { text: repair.inspection } : {},
      diagnosis: repair.diagnosis ? { text: repair.diagnosis } : {},
      execution: { startedAt: repair.startedAt },
      assignments: repair.technicianIds.map(id => ({ technicianId: String(id) })),
    },
    invoice: repair.invoice,
    payments: repair.payments.map(payment => ({ ...payment, status: 'PAID' })),
    statusHistory: repair.history,
  }
}

/**
 * Typed by Stage, so a new stage won't compile until it has a label here.
 */
const stageLabels: Record<Stage, string> = {
  DRAFT: 'مفتوح للاستقبال',
  INSPECTION: 'قيد الفحص',
  DIAGNOSIS: 'قيد التشخيص',
  AWAITING_APPROVAL: 'بانتظار موافقتك',
  APPROVED: 'معتمد وجاهز للتنفيذ',
  IN_PROGRESS: 'قيد التنفيذ',
  QUALITY_CHECK: 'اجتاز فحص الجودة',
  READY_FOR_DELIVERY: 'جاهز للتسليم',
  DELIVERED: 'تم التسليم',
  CANCELLED: 'ملغي',
}

/** The entry in the car's history; nothing before the hand-over. */
export function serviceRecordOf(world: World, repair: Repair) {
  // A delivery may exist before its hand-over has happened, so the date is tested and not just the
  // object.
  if (!repair.delivery?.deliveredAt) return null
  // The summary joins the service name and the diagnosis, as in "name: diagnosis". The next
  // service date and odometer come from the warranty and are undefined without one.
  return {
    serviceDate: repair.delivery.deliveredAt,
    odometerValue: repair.delivery.odometerOut,
    summary: `${partiesOf(world, repair.booking).service?.name}: ${repair.diagnosis}`,
    nextServiceDate: repair.warranty?.nextServiceDate,
    nextServiceOdometer: repair.warranty?.nextServiceOdometer,
    totalAmount: repairTotal(repair),
    currency: 'YER',
    maintenanceOrder: { id: String(repair.id) },
  }
}

/**
 * The customer sees the stage derived by stageOf, with its label, in place of the stored status.
 * Draft estimates are held back until their status changes. The invoice number appears under
 * number as well as invoiceNumber, and the warranty gains its computed end.
 */
export const customerRepairView = (world: World, repair: Repair) => ({
  ...repairFacts(world, repair),
  ...partiesOf(world, repair.booking),
  code: repair.publicId,
  status: stageOf(repair),
  statusLabel: stageLabels[stageOf(repair)],
  odometerIn: repair.odometerIn,
  initialInspection: repair.inspection,
  diagnosis: repair.diagnosis,
  estimates: repair.estimates.filter(one => one.status !== 'DRAFT'),
  media: repair.media,
  totals: { total: repairTotal(repair), currency: 'YER' },
  invoice: repair.invoice && { ...repair.invoice, number: repair.invoice.invoiceNumber },
  paymentSummary: { paid: paidOf(repair), balance: dueOf(repair) },
  warranty: repair.warranty && { ...repair.warranty, until: warrantyEndOf(repair) },
  serviceRecord: serviceRecordOf(world, repair),
  rating: repair.rating,
  timeline: repair.history,
})

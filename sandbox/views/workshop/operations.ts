/*
 * Shapes a workshop's services, technicians, slots and branches for its management pages. Small
 * helpers turn numeric ids into text and attach the matching branch or specialty name, and the
 * views spread their results over the record. The naming helper is also used by the booking and
 * dashboard views.
 */
import { settingsOf } from '../../records/workshop/branch-settings'
import { isOfferedAt, type Service, serviceName, services, specialties } from '../../records/workshop/services'
import { bookedCountOf, type Slot, slotStatusOf } from '../../records/workshop/slots'
import { type Technician, technicians } from '../../records/workshop/technicians'
import type { Branch, Organization } from '../../seed/providers/organizations'
import type { World } from '../../server/world'
import { branchView } from '../organization'

/**
 * Tests for null itself, so that an id of 0 would still become text.
 */
const idText = (id: number | null) => (id === null ? null : String(id))

/**
 * Accepts undefined so that the result of a find can go straight in; nothing found gives null.
 */
export const named = (record: { id: number; name: string } | undefined) =>
  record ? { id: String(record.id), internalId: String(record.id), name: record.name } : null

/**
 * A null branchId gives null for both keys.
 */
const inBranch = ({ branches }: Organization, branchId: number | null) => ({
  branchId: idText(branchId),
  branch: named(branches.find(one => one.id === branchId)),
})

/**
 * The name is that of the primary specialty alone, and null when there is none.
 */
const specialtiesOf = (record: Service | Technician) => ({
  specialtyIds: record.specialtyIds.map(String),
  primarySpecialtyId: idText(record.primarySpecialtyId),
  specialtyName: specialties.find(one => one.id === record.primarySpecialtyId)?.name ?? null,
})

/**
 * The raw record comes first so that text ids and the display name replace its own values. With
 * the spread last, numeric ids would return.
 */
export const serviceView = (organization: Organization, service: Service) => ({
  ...service,
  ...inBranch(organization, service.branchId),
  ...specialtiesOf(service),
  id: String(service.id),
  name: serviceName(service),
  currency: 'YER',
  catalogService: service.catalogId && { id: String(service.catalogId) },
})

export function technicianView(organization: Organization, technician: Technician) {
  // Schedule and leaves are taken out here and don't reach the reply.
  const { schedule, leaves, ...own } = technician
  return { ...own, ...inBranch(organization, own.branchId), ...specialtiesOf(technician), id: String(own.id) }
}

export function slotView(world: World, organization: Organization, slot: Slot) {
  const service = services(world).find(one => one.id === slot.serviceId)
  // Status and booked count are worked out at the time of the call through the world, not copied
  // from the slot.
  return {
    id: String(slot.id),
    startAt: slot.startAt,
    endAt: slot.endAt,
    status: slotStatusOf(world, slot),
    capacity: slot.capacity,
    bookedCount: bookedCountOf(world, slot),
    ...inBranch(organization, slot.branchId),
    workshopServiceId: String(slot.serviceId),
    service: named(service && { id: service.id, name: serviceName(service) }),
    technicianId: idText(slot.technicianId),
    technician: named(technicians(world).find(one => one.id === slot.technicianId)),
  }
}

/**
 * Only active records count. Technicians must belong to this very branch, while services go
 * through isOfferedAt within the organisation, so the two counts follow different rules.
 */
export const workshopBranchView = (world: World, organization: Organization, branch: Branch) => ({
  ...branchView(world, branch),
  id: String(branch.id),
  settings: settingsOf(world, branch.id),
  counts: {
    technicians: technicians(world).filter(one => one.branchId === branch.id && one.status === 'ACTIVE').length,
    services: services(world).filter(
      one => one.organizationId === organization.id && one.status === 'ACTIVE' && isOfferedAt(one, branch.id),
    ).length,
  },
})

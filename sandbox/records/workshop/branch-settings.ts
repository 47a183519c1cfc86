/*
 * Keeps the booking settings of workshop branches and switches a branch on or off. Settings live
 * in a map per world and fall back to shared defaults until the first save, while the active flag
 * sits on the branch itself.
 */
import type { Branch, Organization } from '../../seed/providers/organizations'
import { invalid, refuse } from '../../server/reply'
import { perWorld, type World } from '../../server/world'
import { amountIn, copyFlags, type Sent } from '../organizations/sent'
import { claims } from './claims'

const usualSettings = {
  dailyCapacity: 12,
  slotIntervalMinutes: 30,
  bookingLeadMinutes: 30,
  maxAdvanceDays: 30,
  defaultBufferMinutes: 10,
  acceptsOnlineBookings: true,
  allowTechnicianSelection: true,
  autoConfirmBookings: false,
}

const savedSettings = perWorld(() => new Map<number, typeof usualSettings>())

/**
 * Hands out the stored object or the shared defaults, not a copy, so a caller must not write to
 * the result. `changeSettings` spreads it first for that reason.
 */
export const settingsOf = (world: World, branchId: number) => savedSettings(world).get(branchId) ?? usualSettings

export function changeSettings(world: World, branch: Branch, sent: Sent) {
  const settings = { ...settingsOf(world, branch.id) }
  for (const field of [
    'dailyCapacity',
    'slotIntervalMinutes',
    'bookingLeadMinutes',
    'maxAdvanceDays',
    'defaultBufferMinutes',
  ] as const)
    settings[field] = amountIn(sent, field, settings[field])
  copyFlags(settings, sent, 'acceptsOnlineBookings', 'allowTechnicianSelection', 'autoConfirmBookings')
  savedSettings(world).set(branch.id, settings)
}

export function setBranchActive(world: World, organization: Organization, branch: Branch, isActive: unknown) {
  if (typeof isActive !== 'boolean') return invalid('حدد حالة الفرع')
  // Branches are compared by identity, so `branch` must be the object held in
  // `organization.branches`. Switching a branch on passes by this check and the next.
  if (!isActive && !organization.branches.some(other => other !== branch && other.isActive))
    refuse(409, 'LAST_BRANCH', 'لا يمكن أرشفة آخر فرع نشط في الورشة.')
  if (!isActive && claims(world).some(claim => claim.branchId === branch.id && claim.isOpen))
    refuse(409, 'BRANCH_HAS_OPEN_WORK', 'لا يمكن أرشفة الفرع وفيه حجوزات أو أوامر صيانة مفتوحة.')
  branch.isActive = isActive
}

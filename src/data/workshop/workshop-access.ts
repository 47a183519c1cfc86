import type { AuthState } from '@/data/auth/auth-state'
import type { AuthorizationSnapshot } from '@/data/auth/rights/authorization-scope'
import type { UserModel } from '@/data/auth/user-model'

/** Any one of its permissions grants a capability. */
const grantedBy = {
  dashboard: ['workshop.services.manage', 'workshop.bookings.manage', 'workshop.service_orders.manage'],
  services: ['workshop.services.manage'],
  bookings: ['workshop.bookings.manage'],
  serviceOrders: ['workshop.service_orders.manage'],
  technicians: ['workshop.technicians.manage'],
  branches: ['workshop.branches.manage'],
  profile: ['workshop.profile.manage'],
  employees: ['workshop.employees.manage'],
  reports: ['workshop.reports.view'],
  finance: ['workshop.finance.view'],
  inventory: ['workshop.inventory.manage'],
  chats: ['workshop.chats.manage'],
  notifications: ['workshop.notifications.manage'],
  reviews: ['workshop.reviews.manage'],
  warranties: ['workshop.warranties.manage'],
}

export type WorkshopCapability = keyof typeof grantedBy

export const WorkshopAccessPolicy = {
  /** Nobody has a capability without an approved workshop, not even an administrator. */
  can(state: AuthState, snapshot: AuthorizationSnapshot, capability: WorkshopCapability) {
    if (state.status !== 'authenticated' || !state.hasApprovedWorkshopOrganization) return false
    return state.isWorkshopOwner || state.canAny(grantedBy[capability]) || snapshot.canAny(grantedBy[capability])
  },
}

/** The workshop that the console works for; empty when there is none, or an approved store or warehouse comes first. */
export function approvedWorkshopOrganizationIdForUser(user: UserModel | null) {
  const provider = user?.organizations.find(
    one => one.isApproved && ['WORKSHOP', 'MERCHANT', 'WAREHOUSE'].includes(one.organizationType),
  )
  return provider?.organizationType === 'WORKSHOP' ? provider.id.trim() : ''
}

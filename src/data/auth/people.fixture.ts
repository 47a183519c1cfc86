import type { JsonMap } from '@/core/read/read'
import { AuthState } from './auth-state'
import { UserModel } from './user-model'

export function organization(type: string, status = 'APPROVED', verification = status) {
  return { id: type, organization_type: type, status, latest_verification_status: verification }
}

export function signedIn(user: JsonMap) {
  return new AuthState({ status: 'authenticated', user: UserModel.fromJson({ id: '7', ...user }) })
}

const store = [organization('MERCHANT')]
const workshop = [organization('WORKSHOP')]

const customer = signedIn({ roles: ['customer'] })

/** One of every kind. */
export const people = {
  nobody: AuthState.initial,
  guest: AuthState.guest,
  failedSignIn: AuthState.initial.copyWith({ status: 'error', errorMessage: 'تعذر التحقق من الرمز' }),
  customer,
  storeOwner: signedIn({ roles: ['merchant_owner'], organizations: store }),
  storeViewer: signedIn({
    roles: ['merchant_employee'],
    permissions: ['merchant.products.view', 'merchant.orders.view', 'merchant.reports.view', 'merchant.team.view'],
    organizations: store,
  }),
  settingsClerk: signedIn({ permissions: ['settings.manage'], organizations: store }),
  removedEmployee: signedIn({ organizations: store }).renewed(UserModel.fromJson({ id: '7', roles: ['customer'] })),
  memberWithoutRights: signedIn({ organizations: store }),
  branchManager: signedIn({ roles: ['merchant_employee', 'Branch_Manager'], organizations: store }),
  workshopOwner: signedIn({ roles: ['workshop_owner'], organizations: workshop }),
  bookingClerk: signedIn({
    roles: ['workshop_employee'],
    permissions: ['workshop.bookings.manage'],
    organizations: workshop,
  }),
  warehouseKeeper: signedIn({ roles: ['warehouse'], organizations: [organization('WAREHOUSE')] }),
  driver: signedIn({ roles: ['driver'] }),
  support: signedIn({ roles: ['support'], permissions: ['support.tickets.manage', 'manage_support'] }),
  finance: signedIn({ roles: ['finance'], permissions: ['view_admin_panel', 'manage_finance'] }),
  admin: signedIn({ roles: ['admin_super'] }),
  newProvider: signedIn({
    roles: ['merchant_owner'],
    organizations: [organization('MERCHANT', 'PENDING_REVIEW')],
  }),
  refusedProvider: signedIn({ roles: ['workshop_owner'], organizations: [organization('WORKSHOP', 'REJECTED')] }),
  storeAndWorkshopOwner: signedIn({
    roles: ['merchant_owner', 'workshop_owner'],
    organizations: [...store, ...workshop],
  }),
}

export type Person = keyof typeof people

// Which inbox is a person's, and which of its rows they are shown.
import { firstCode, firstText } from '@/core/read/read'
import type { AuthState } from '@/data/auth/auth-state'
import type { AppNotificationItem } from './notification-models'

export function notificationAudience(auth: AuthState) {
  if (auth.canAccessAdminConsole) return 'ADMIN'
  if (auth.isWorkshop) return 'WORKSHOP'
  if (auth.isMerchant) return 'MERCHANT'
  return auth.canOpenDriverConsole ? 'DRIVER' : 'CUSTOMER'
}

/** A merchant's rows are filtered on the device, so the server's counts do not hold for them. */
export const isMerchantView = (auth: AuthState) => auth.isMerchant && !auth.canAccessAdminConsole

export const isAddressedTo = (auth: AuthState, item: AppNotificationItem) =>
  !item.userId || item.userId === auth.user?.id.trim()

export function belongsToCurrentMerchant(auth: AuthState, item: AppNotificationItem) {
  if (!isAddressedTo(auth, item) || firstText(item.data, 'branchId', 'branchPublicId', 'merchantBranchId')) return false
  const organizationId = firstText(item.data, 'organizationId', 'organizationPublicId', 'merchantOrganizationId')
  return !organizationId || Boolean(auth.user?.organizations.some(({ id }) => id.trim() === organizationId))
}

const adminEvents = ['PROVIDER_APPROVAL_REQUESTED', 'SUBSCRIPTION_SUBMITTED']

const isAdminOnly = ({ route, eventKey, data }: AppNotificationItem) =>
  /^\/admin(\/|$)/i.test(route) ||
  [eventKey.toUpperCase(), firstCode(data, 'type', 'event_key')].some(code => adminEvents.includes(code))

export function isShownTo(auth: AuthState, item: AppNotificationItem) {
  if (auth.isCustomer && !auth.canAccessAdminConsole && isAdminOnly(item)) return false
  return !isMerchantView(auth) || belongsToCurrentMerchant(auth, item)
}

export function countByCategory(items: readonly AppNotificationItem[]) {
  const counts: Record<string, number> = {}
  for (const { category } of items) counts[category] = (counts[category] ?? 0) + 1
  return counts
}

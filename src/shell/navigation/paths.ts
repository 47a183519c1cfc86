import type { Address } from '@/core/routes/address'
import { guardOf } from './routes'

export const pathOf = (location: string) => location.replace(/[?#].*/s, '')

/** The first word of a path: "merchant" for /merchant/orders. */
export const areaOf = (path: string) => path.split('/')[1] ?? ''

export const isAuthEntryPath = (path: string) =>
  ['/entry', '/login', '/register', '/otp', '/email-link', '/auth/email-link-callback'].includes(path)

/** Guests may open it. */
export const isPublicPath = (path: string) => guardOf(path) === 'public'

/** Only those who buy may open it. */
export function isCustomerProtectedPath(path: string) {
  const guard = guardOf(path)
  return typeof guard === 'object' && guard.roles?.includes('customer') === true
}

export const loginRouteForNext = (location: string): Address => `/login?next=${encodeURIComponent(location)}`

/** A store's orders alone would open on one branch, and reminders count those of all. */
export const allOrders = '/merchant/orders?branchId=ALL'

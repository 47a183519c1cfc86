/*
 * Gathers the customer's route functions in one array, so that the whole customer side can be
 * registered from a single list.
 */
import type { Resource } from '../../server/world'
import { addressRoutes } from './addresses'
import { afterSalesRoutes } from './buying/after-sales'
import { cartRoutes } from './buying/cart'
import { checkoutRoutes } from './buying/checkout'
import { orderRoutes } from './buying/orders'
import { paymentIntentRoutes } from './buying/payment-intents'
import { paymentRoutes } from './buying/payments'
import { customerMaintenanceRoutes, workshopDirectoryRoutes } from './maintenance'
import { favoriteRoutes } from './market/favorites'
import { homeRoutes } from './market/home'
import { listingRoutes } from './market/listings'
import { providerRoutes } from './market/providers'
import { profileRoutes } from './profile'
import { rewardRoutes } from './rewards'

/**
 * Each entry takes the app and the world and adds its own paths. A new route function has to be
 * listed here to be part of the set. Hono tries matching handlers in the order they were
 * registered, so mind the position when two paths overlap.
 */
export const customerResources: Resource[] = [
  paymentIntentRoutes,
  homeRoutes,
  listingRoutes,
  addressRoutes,
  favoriteRoutes,
  providerRoutes,
  cartRoutes,
  checkoutRoutes,
  orderRoutes,
  afterSalesRoutes,
  paymentRoutes,
  profileRoutes,
  rewardRoutes,
  workshopDirectoryRoutes,
  customerMaintenanceRoutes,
]

/*
 * Gathers the admin route functions into one exported list. Each entry takes the app and the world
 * and registers its own paths on the app.
 */
import type { Resource } from '../../server/world'
import { analyticsRoutes } from './analytics'
import { auditRoutes } from './audit'
import { bankAccountAdminRoutes } from './bank-accounts'
import { couponAdminRoutes } from './coupons'
import { dashboardRoutes } from './dashboard'
import { locationAdminRoutes } from './locations'
import { orderAdminRoutes } from './orders'
import { productAdminRoutes } from './products'
import { settingsAdminRoutes } from './settings'
import { storeAdminRoutes } from './stores'
import { subscriptionAdminRoutes } from './subscriptions'
import { systemHealthRoutes } from './system-health'
import { userAdminRoutes } from './users'
import { vehicleCatalogAdminRoutes } from './vehicle-catalog'
import { verificationAdminRoutes } from './verifications'

/**
 * A new admin module has to be added here as well as imported. Hono runs matching handlers in the
 * order of registration, so keep paths distinct between entries rather than rely on their place in
 * the list.
 */
export const adminResources: Resource[] = [
  analyticsRoutes,
  auditRoutes,
  bankAccountAdminRoutes,
  couponAdminRoutes,
  dashboardRoutes,
  locationAdminRoutes,
  orderAdminRoutes,
  productAdminRoutes,
  settingsAdminRoutes,
  storeAdminRoutes,
  systemHealthRoutes,
  userAdminRoutes,
  vehicleCatalogAdminRoutes,
  verificationAdminRoutes,
  subscriptionAdminRoutes,
]

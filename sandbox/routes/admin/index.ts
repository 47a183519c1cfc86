import type { Resource } from '../../server/world'
import { auditRoutes } from './audit'
import { bankAccountAdminRoutes } from './bank-accounts'
import { couponAdminRoutes } from './coupons'
import { dashboardRoutes } from './dashboard'
import { orderAdminRoutes } from './orders'
import { productAdminRoutes } from './products'
import { settingsAdminRoutes } from './settings'
import { storeAdminRoutes } from './stores'
import { subscriptionAdminRoutes } from './subscriptions'
import { systemHealthRoutes } from './system-health'
import { userAdminRoutes } from './users'
import { verificationAdminRoutes } from './verifications'

export const adminResources: Resource[] = [
  auditRoutes,
  bankAccountAdminRoutes,
  couponAdminRoutes,
  dashboardRoutes,
  orderAdminRoutes,
  productAdminRoutes,
  settingsAdminRoutes,
  storeAdminRoutes,
  systemHealthRoutes,
  userAdminRoutes,
  verificationAdminRoutes,
  subscriptionAdminRoutes,
]

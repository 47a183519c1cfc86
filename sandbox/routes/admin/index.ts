import type { Resource } from '../../server/world'
import { auditRoutes } from './audit'
import { dashboardRoutes } from './dashboard'
import { orderAdminRoutes } from './orders'
import { productAdminRoutes } from './products'
import { storeAdminRoutes } from './stores'
import { subscriptionAdminRoutes } from './subscriptions'
import { userAdminRoutes } from './users'
import { verificationAdminRoutes } from './verifications'

export const adminResources: Resource[] = [
  auditRoutes,
  dashboardRoutes,
  orderAdminRoutes,
  productAdminRoutes,
  storeAdminRoutes,
  userAdminRoutes,
  verificationAdminRoutes,
  subscriptionAdminRoutes,
]

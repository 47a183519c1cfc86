import type { Resource } from '../../server/world'
import { addressRoutes } from './addresses'
import { afterSalesRoutes } from './after-sales'
import { cartRoutes } from './cart'
import { checkoutRoutes } from './checkout'
import { favoriteRoutes } from './favorites'
import { homeRoutes } from './home'
import { listingRoutes } from './listings'
import { customerMaintenanceRoutes, workshopDirectoryRoutes } from './maintenance'
import { orderRoutes } from './orders'
import { paymentIntentRoutes } from './payment-intents'
import { paymentRoutes } from './payments'
import { profileRoutes } from './profile'
import { providerRoutes } from './providers'
import { rewardRoutes } from './rewards'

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

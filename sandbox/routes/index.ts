import type { Hono } from 'hono'
import type { World } from '../server/world'
import { addressRoutes } from './addresses'
import { authRoutes } from './auth'
import { cartRoutes } from './cart'
import { categoryRoutes } from './categories'
import { checkoutRoutes } from './checkout'
import { favoriteRoutes } from './favorites'
import { fileRoutes } from './files'
import { homeRoutes } from './home'
import { listingRoutes } from './listings'
import { locationRoutes } from './locations'
import { mapRoutes } from './map'
import { meRoutes } from './me'
import { notificationRoutes } from './notifications'
import { orderRoutes } from './orders'
import { organizationRoutes } from './organizations'
import { paymentRoutes } from './payments'
import { productImportRoutes } from './product-imports'
import { profileRoutes } from './profile'
import { providerRoutes } from './providers'
import { subscriptionRoutes } from './subscriptions'
import { subscriptionAdminRoutes } from './subscriptions-admin'
import { supportRoutes } from './support'
import { translationRoutes } from './translations'
import { vehicleRoutes } from './vehicles'

/** Every resource of the server, each in its own file. A new one is a file and a line here. */
export const resources: ((app: Hono, world: World) => void)[] = [
  authRoutes,
  categoryRoutes,
  fileRoutes,
  homeRoutes,
  listingRoutes,
  locationRoutes,
  meRoutes,
  notificationRoutes,
  organizationRoutes,
  productImportRoutes,
  subscriptionRoutes,
  vehicleRoutes,
  addressRoutes,
  favoriteRoutes,
  providerRoutes,
  cartRoutes,
  checkoutRoutes,
  orderRoutes,
  paymentRoutes,
  subscriptionAdminRoutes,
  supportRoutes,
  mapRoutes,
  profileRoutes,
  translationRoutes,
]

import type { Hono } from 'hono'
import type { World } from '../server/world'
import { authRoutes } from './auth'
import { categoryRoutes } from './categories'
import { fileRoutes } from './files'
import { homeRoutes } from './home'
import { listingRoutes } from './listings'
import { locationRoutes } from './locations'
import { meRoutes } from './me'
import { notificationRoutes } from './notifications'
import { organizationRoutes } from './organizations'
import { productImportRoutes } from './product-imports'
import { subscriptionRoutes } from './subscriptions'
import { translationRoutes } from './translations'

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
  translationRoutes,
]

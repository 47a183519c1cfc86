import type { Resource } from '../../server/world'
import { authRoutes } from './auth'
import { categoryRoutes } from './categories'
import { chatRoutes } from './chats'
import { fileRoutes } from './files'
import { locationRoutes } from './locations'
import { mapRoutes } from './map'
import { meRoutes } from './me'
import { notificationRoutes } from './notifications'
import { supportReviewRoutes } from './reviews'
import { supportRoutes } from './support'
import { ticketRoutes } from './tickets'
import { translationRoutes } from './translations'
import { vehicleRoutes } from './vehicles'

export const sharedResources: Resource[] = [
  supportReviewRoutes,
  ticketRoutes,
  chatRoutes,
  authRoutes,
  categoryRoutes,
  fileRoutes,
  locationRoutes,
  meRoutes,
  notificationRoutes,
  vehicleRoutes,
  supportRoutes,
  mapRoutes,
  translationRoutes,
]

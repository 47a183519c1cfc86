/*
 * Gathers the route functions of the shared resources into one list, so that they can be mounted
 * together.
 */
import type { Resource } from '../../server/world'
import { authRoutes } from './auth'
import { categoryRoutes } from './categories'
import { fileRoutes } from './files'
import { locationRoutes } from './locations'
import { mapRoutes } from './map'
import { meRoutes } from './me'
import { chatRoutes } from './messages/chats'
import { notificationRoutes } from './messages/notifications'
import { supportReviewRoutes } from './messages/reviews'
import { supportRoutes } from './messages/support'
import { ticketRoutes } from './messages/tickets'
import { translationRoutes } from './translations'
import { vehicleRoutes } from './vehicles'

/**
 * Hono tries matching handlers in the order they were registered. If these are mounted in list
 * order, moving an entry can change which one answers an overlapping path.
 */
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

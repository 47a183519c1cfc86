/*
 * Gathers the functions that register the workshop's routes into one list.
 */
import type { Resource } from '../../server/world'
import { warrantyRoutes, workshopReviewRoutes } from './after-care'
import { workshopFinanceRoutes } from './finance'
import { workshopChatRoutes, workshopNotificationRoutes } from './inboxes'
import { workshopInventoryRoutes } from './inventory'
import { maintenanceRoutes } from './maintenance'
import { operationRoutes } from './operations'
import { serviceRoutes } from './services'
import { slotRoutes } from './slots'
import { technicianRoutes } from './technicians'

/**
 * Hono tries handlers in the order they were registered, so if these run in list order, a path
 * pattern that overlaps a later one wins.
 */
export const workshopResources: Resource[] = [
  operationRoutes,
  serviceRoutes,
  technicianRoutes,
  slotRoutes,
  maintenanceRoutes,
  workshopFinanceRoutes,
  workshopInventoryRoutes,
  workshopChatRoutes,
  workshopNotificationRoutes,
  workshopReviewRoutes,
  warrantyRoutes,
]

/*
 * Collects the route functions of the merchant's side into one list, which the routes index
 * spreads among those of the other roles. A function left out here has its paths missing from
 * `resources`.
 */
import type { Resource } from '../../server/world'
import { merchantAfterSalesRoutes } from './after-sales'
import { merchantChatRoutes } from './chats'
import { merchantDashboardRoutes } from './dashboard'
import { merchantInventoryRoutes } from './inventory'
import { merchantListingRoutes } from './listings'
import { merchantMoneyRoutes } from './money'
import { merchantOrderRoutes } from './orders'
import { merchantShipmentRoutes } from './shipments'

export const merchantResources: Resource[] = [
  merchantOrderRoutes,
  merchantDashboardRoutes,
  merchantAfterSalesRoutes,
  merchantMoneyRoutes,
  merchantShipmentRoutes,
  merchantChatRoutes,
  merchantListingRoutes,
  merchantInventoryRoutes,
]

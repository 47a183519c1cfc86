import type { Resource } from '../../server/world'
import { merchantChatRoutes } from './chats'
import { merchantListingRoutes } from './listings'
import { merchantMoneyRoutes } from './money'
import { merchantOrderRoutes } from './orders'
import { merchantShipmentRoutes } from './shipments'

export const merchantResources: Resource[] = [
  merchantOrderRoutes,
  merchantMoneyRoutes,
  merchantShipmentRoutes,
  merchantChatRoutes,
  merchantListingRoutes,
]

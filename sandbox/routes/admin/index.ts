import type { Resource } from '../../server/world'
import { subscriptionAdminRoutes } from './subscriptions'

export const adminResources: Resource[] = [subscriptionAdminRoutes]

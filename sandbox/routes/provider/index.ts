import type { Resource } from '../../server/world'
import { organizationRoutes } from './organizations'
import { productImportRoutes } from './product-imports'
import { subscriptionRoutes } from './subscriptions'

export const providerResources: Resource[] = [organizationRoutes, productImportRoutes, subscriptionRoutes]

import type { Resource } from '../../server/world'
import { merchantListingRoutes } from './listings'

export const merchantResources: Resource[] = [merchantListingRoutes]

/*
 * Gathers the driver's route functions into one list for the routes index to spread.
 */
import type { Resource } from '../../server/world'
import { deliveryRoutes } from './deliveries'

export const driverResources: Resource[] = [deliveryRoutes]

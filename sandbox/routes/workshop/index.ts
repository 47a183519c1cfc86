import type { Resource } from '../../server/world'
import { operationRoutes } from './operations'
import { serviceRoutes } from './services'
import { slotRoutes } from './slots'
import { technicianRoutes } from './technicians'

export const workshopResources: Resource[] = [operationRoutes, serviceRoutes, technicianRoutes, slotRoutes]

import type { Resource } from '../../server/world'

export const driverResources: Resource[] = []

import type { Resource } from '../../server/world'

export const workshopResources: Resource[] = []

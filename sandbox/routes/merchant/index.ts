import type { Resource } from '../../server/world'

export const merchantResources: Resource[] = []

import type { Resource } from '../../server/world'

export const officeResources: Resource[] = []

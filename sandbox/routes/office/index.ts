import type { Resource } from '../../server/world'
import './controls'
import './trade-controls'

export const officeResources: Resource[] = []

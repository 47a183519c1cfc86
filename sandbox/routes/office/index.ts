/*
 * Lists the office's routes for the server, and loads both controls modules for their effect:
 * importing them runs addControls.
 */
import type { Resource } from '../../server/world'
import './controls'
import './trade-controls'
import { financeRoutes } from './finance'

export const officeResources: Resource[] = [financeRoutes]

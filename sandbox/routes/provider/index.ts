/*
 * Gathers the provider side's route functions into one list. They are not called here; whoever
 * takes the list gives each of them the app and the world.
 */
import type { Resource } from '../../server/world'
import { bankAccountRoutes } from './bank-accounts'
import { branchRoutes } from './branches'
import { employeeRoutes } from './employees'
import { organizationRoutes } from './organizations'
import { productImportRoutes } from './product-imports'
import { subscriptionRoutes } from './subscriptions'
import { verificationRoutes } from './verifications'

export const providerResources: Resource[] = [
  verificationRoutes,
  organizationRoutes,
  branchRoutes,
  employeeRoutes,
  bankAccountRoutes,
  productImportRoutes,
  subscriptionRoutes,
]

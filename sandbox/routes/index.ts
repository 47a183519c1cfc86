import { adminResources } from './admin'
import { customerResources } from './customer'
import { driverResources } from './driver'
import { merchantResources } from './merchant'
import { officeResources } from './office'
import { providerResources } from './provider'
import { sharedResources } from './shared'
import { workshopResources } from './workshop'

/** Every resource of the server. A new one is a file in its role's folder and a line in that folder's index. */
export const resources = [
  ...sharedResources,
  ...customerResources,
  ...providerResources,
  ...merchantResources,
  ...workshopResources,
  ...driverResources,
  ...officeResources,
  ...adminResources,
]

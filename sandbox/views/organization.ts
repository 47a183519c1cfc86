import type { Organization } from '../seed/organizations'
import { placeNames } from '../seed/places'
import type { World } from '../server/world'

export function organizationView(world: World, organization: Organization) {
  return {
    id: String(organization.id),
    public_id: organization.publicId,
    display_name: organization.name,
    organization_type: organization.type,
    description: organization.description,
    primary_phone: organization.phone,
    status: organization.status,
    is_verified: organization.status === 'APPROVED',
    latest_verification_status: organization.verificationStatus,
    created_at: organization.createdAt,
    branches: organization.branches.map(branch => {
      const { cityName, districtName } = placeNames(world, branch)
      return {
        id: branch.id,
        publicId: branch.publicId,
        name: branch.name,
        branchName: branch.name,
        addressLine1: branch.addressLine,
        phone: branch.phone,
        cityId: branch.cityId,
        cityName,
        districtId: branch.districtId,
        districtName,
        latitude: branch.latitude,
        longitude: branch.longitude,
        isHeadOffice: branch.isHeadOffice,
        supportsPickup: branch.supportsPickup,
        supportsDelivery: branch.supportsDelivery,
        supportsInstallation: branch.supportsInstallation,
      }
    }),
  }
}

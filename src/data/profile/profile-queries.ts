import { queryOptions } from '@tanstack/react-query'
import { profileRepository } from './profile-repository'

export const customerProfileQuery = () =>
  queryOptions({ queryKey: ['profile'], queryFn: () => profileRepository.getCustomerProfile() })

export const customerAddressesQuery = () =>
  queryOptions({ queryKey: ['addresses'], queryFn: () => profileRepository.getCustomerAddresses() })

/** Keyed by the place, so that an answer never stands for another one. */
export const addressCoverageQuery = (cityId: number, districtId: number | null) =>
  queryOptions({
    queryKey: ['address-coverage', cityId, districtId],
    queryFn: () => profileRepository.checkAddressCoverage(cityId, districtId),
  })

export const customerSettingsQuery = () =>
  queryOptions({ queryKey: ['customer-settings'], queryFn: () => profileRepository.getCustomerSettings() })

export const identityQuery = () =>
  queryOptions({ queryKey: ['identity'], queryFn: () => profileRepository.getIdentity() })

export const accountDeletionQuery = () =>
  queryOptions({ queryKey: ['account-deletion'], queryFn: () => profileRepository.getAccountDeletionStatus() })

export const privacyPolicyQuery = () =>
  queryOptions({ queryKey: ['privacy-policy'], queryFn: () => profileRepository.getPrivacyPolicy() })

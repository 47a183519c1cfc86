import { queryOptions } from '@tanstack/react-query'
import { organizationReader } from './organization-reader'

/** The signed-in merchant's store with its branches, which most of the store's pages need. Its id spares a request. */
export const merchantOrganizationQuery = (knownId?: string) =>
  queryOptions({
    queryKey: ['organizations', 'store'],
    queryFn: () => organizationReader.getMerchantOrganization(knownId),
  })

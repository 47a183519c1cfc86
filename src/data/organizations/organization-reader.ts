import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { dataOf } from '@/core/http/reply'
import { isMap, toMap } from '@/core/read/read'
import { unreadable } from '@/core/saving/until-answered'
import { requireMerchantOrganizationId } from './merchant-organization-id'
import { MerchantBranchModel } from './models/branch'
import { MerchantOrganizationModel } from './models/organization'
import { toldRows } from './told-rows'

/** Organisations and their branches, for the many pages that only name them. */
export class OrganizationReader {
  constructor(protected readonly api: ApiClient) {}

  async myOrganizations() {
    return toldRows(await this.api.get(ApiEndpoints.myOrganizations)).map(MerchantOrganizationModel.fromMap)
  }

  async organization(organizationId: string) {
    const reply = await this.api.get(ApiEndpoints.organizationDetail(organizationId))
    const organization = MerchantOrganizationModel.fromMap(dataOf(reply))
    // Without this an empty reply would read as a colleague who has emptied every field.
    if (!organization.id && !organization.publicId) throw unreadable()
    return organization
  }

  async branches(organizationId: string) {
    const reply = await this.api.get(ApiEndpoints.organizationBranches(organizationId))
    return toldRows(reply).map(MerchantBranchModel.fromMap)
  }

  /** The signed-in merchant's store. */
  async getMerchantOrganization(knownId = '') {
    const id = knownId || (await requireMerchantOrganizationId(this.api))
    const reply = await this.api.get(ApiEndpoints.organizationDetail(id))
    return MerchantOrganizationModel.fromMap(requireData(reply, 'تعذر تحميل بيانات المؤسسة'))
  }
}

export function requireData(reply: ApiResponse, failure: string) {
  const { data } = toMap(reply.data)
  if (!isMap(data)) throw new Error(failure)
  return data
}

export const organizationReader = new OrganizationReader(apiClient)

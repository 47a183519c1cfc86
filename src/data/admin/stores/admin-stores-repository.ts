import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { type JsonMap, toMap } from '@/core/read/read'
import { readWithin, rowsAnywhere, seconds } from '../admin-requests'
import { AdminBranch, AdminStore } from './admin-store'

/** The writes answer with the record as saved, which has an empty `id` where the server sent none back. */
export class AdminStoresRepository {
  constructor(private readonly api: ApiClient) {}

  async stores() {
    const reply = await atEither(ApiEndpoints.adminStores, ApiEndpoints.organizations, path =>
      readWithin(this.api, path, { patience: 6 }),
    )
    return rowsAnywhere(reply, 'stores', 'organizations').map(AdminStore.fromMap)
  }

  async createStore(data: JsonMap, idempotencyKey?: string) {
    const reply = await atEither(ApiEndpoints.adminStores, ApiEndpoints.organizations, path =>
      this.api.post(path, { data, idempotencyKey, receiveTimeout: seconds(12) }),
    )
    return AdminStore.fromMap(savedIn(reply))
  }

  async updateStore(storeId: string, data: JsonMap) {
    const reply = await atEither(ApiEndpoints.adminStore(storeId), ApiEndpoints.organizationDetail(storeId), path =>
      this.api.patch(path, { data, receiveTimeout: seconds(12) }),
    )
    return AdminStore.fromMap(savedIn(reply))
  }

  async updateStoreStatus(storeId: string, status: string) {
    await atEither(ApiEndpoints.adminStoreStatus(storeId), ApiEndpoints.organizationDetail(storeId), path =>
      this.api.patch(path, { data: { status }, receiveTimeout: seconds(8) }),
    )
  }

  async deleteStore(storeId: string) {
    await atEither(ApiEndpoints.adminStore(storeId), ApiEndpoints.organizationDetail(storeId), path =>
      this.api.delete(path, { receiveTimeout: seconds(10) }),
    )
  }

  async createStoreBranch(storeId: string, data: JsonMap, idempotencyKey?: string) {
    const reply = await atEither(
      ApiEndpoints.adminStoreBranches(storeId),
      ApiEndpoints.organizationBranches(storeId),
      path => this.api.post(path, { data, idempotencyKey, receiveTimeout: seconds(10) }),
    )
    return AdminBranch.fromMap(savedIn(reply))
  }

  async updateStoreBranch(storeId: string, branchId: string, data: JsonMap) {
    const path = ApiEndpoints.organizationBranch(storeId, branchId)
    await this.api.patch(path, { data, receiveTimeout: seconds(10) })
  }
}

/** A server without the administration's own paths for stores takes the same requests under "/organizations". */
async function atEither(adminPath: string, organizationPath: string, request: (path: string) => Promise<ApiResponse>) {
  try {
    return await request(adminPath)
  } catch (error) {
    if (error instanceof ApiException && error.statusCode === 404) return request(organizationPath)
    throw error
  }
}

const savedIn = (reply: ApiResponse) => toMap(toMap(reply.data).data)

export const adminStoresRepository = new AdminStoresRepository(apiClient)

import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { firstText, type JsonMap, toMap, toText } from '@/core/read/read'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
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

  /** When the answer is lost, a store of this owner, kind and name tells that it was made. */
  createStore(data: JsonMap) {
    const isIt = ({ name, type, raw }: AdminStore) =>
      name === data.displayName &&
      type === data.organizationType &&
      firstText(raw, 'owner.id', 'owner.publicId') === data.ownerUserId
    return atEither(ApiEndpoints.adminStores, ApiEndpoints.organizations, path =>
      writeOrConfirm(
        async () => AdminStore.fromMap(savedIn(await this.api.post(path, { data, receiveTimeout: seconds(12) }))),
        async () => (await this.stores()).find(isIt),
      ),
    )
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
      writeOrConfirm(
        () => this.api.delete(path, { receiveTimeout: seconds(10) }),
        async () => !(await this.stores()).some(store => store.ids.includes(storeId)),
      ),
    )
  }

  /** When the answer is lost, a branch of this name and address tells that it was made. */
  createStoreBranch(storeId: string, data: JsonMap) {
    const isIt = ({ name, address }: AdminBranch) => name === data.branchName && address === toText(data.addressLine1)
    return atEither(ApiEndpoints.adminStoreBranches(storeId), ApiEndpoints.organizationBranches(storeId), path =>
      writeOrConfirm(
        async () => AdminBranch.fromMap(savedIn(await this.api.post(path, { data, receiveTimeout: seconds(10) }))),
        async () => (await this.stores()).find(store => store.ids.includes(storeId))?.branches.find(isIt),
      ),
    )
  }
}

/** A server without the administration's own paths for stores takes the same requests under "/organizations". */
async function atEither<Reply>(
  adminPath: string,
  organizationPath: string,
  request: (path: string) => Promise<Reply>,
): Promise<Reply> {
  try {
    return await request(adminPath)
  } catch (error) {
    if (error instanceof ApiException && error.statusCode === 404) return request(organizationPath)
    throw error
  }
}

const savedIn = (reply: ApiResponse) => toMap(toMap(reply.data).data)

export const adminStoresRepository = new AdminStoresRepository(apiClient)

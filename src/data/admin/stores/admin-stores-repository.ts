import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { isSamePhone } from '@/core/phone/yemen-phone'
import { firstText, type JsonMap, toMap, toText } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { changesAlone } from '@/data/edits'
import { readWithin, rowsAnywhere, seconds } from '../admin-requests'
import { AdminBranch, AdminStore } from './admin-store'
import { activeStatuses, badgeOf, disabledStatuses, storeStatusLabels } from './store-labels'
import type { SwitchedStatus } from './store-row'

/** The writes answer with the record as saved, which has an empty `id` where the server sent none back. */
export class AdminStoresRepository {
  constructor(private readonly api: ApiClient) {}

  async stores() {
    const reply = await atEither(ApiEndpoints.adminStores, ApiEndpoints.organizations, path =>
      readWithin(this.api, path, { patience: 6 }),
    )
    return rowsAnywhere(reply, 'stores', 'organizations').map(AdminStore.fromMap)
  }

  createStore(data: JsonMap) {
    const isIt = ({ name, type, raw }: AdminStore) =>
      name === data.displayName &&
      type === data.organizationType &&
      firstText(raw, 'owner.id', 'owner.publicId') === data.ownerUserId
    return atEither(ApiEndpoints.adminStores, ApiEndpoints.organizations, path =>
      createNew(
        async () => AdminStore.fromMap(savedIn(await this.api.post(path, { data, receiveTimeout: seconds(12) }))),
        async () => (await this.stores()).filter(isIt),
      ),
    )
  }

  /** `before` is the store that the person saw. */
  async updateStore(id: string, changes: JsonMap, before?: AdminStore) {
    // An administrator's "active" is stored as approved.
    const isAsWanted = (status: string) => [status, changes.status].every(one => activeStatuses.includes(toText(one)))
    const fieldsOf = ({ name, phone, type, status, raw }: AdminStore) => ({
      displayName: name,
      legalName: firstText(raw, 'legalName'),
      primaryPhone: isSamePhone(phone, changes.primaryPhone) ? changes.primaryPhone : phone,
      organizationType: type,
      status: isAsWanted(status) ? changes.status : status,
    })
    const data = changesAlone(changes, before && fieldsOf(before), async () => {
      const held = await this.store(id)
      return held && fieldsOf(held)
    })
    const reply = await atEither(ApiEndpoints.adminStore(id), ApiEndpoints.organizationDetail(id), path =>
      this.api.patch(path, { data, receiveTimeout: seconds(12) }),
    )
    return AdminStore.fromMap(savedIn(reply))
  }

  /** Switches a store off or on again. */
  async updateStoreStatus(storeId: string, status: SwitchedStatus) {
    const [wanted, old] = status === 'ACTIVE' ? [activeStatuses, disabledStatuses] : [disabledStatuses, activeStatuses]
    await atEither(ApiEndpoints.adminStoreStatus(storeId), ApiEndpoints.organizationDetail(storeId), path =>
      writeOrConfirm(
        () => this.api.patch(path, { data: { status }, receiveTimeout: seconds(8) }),
        async () => {
          const now = (await this.store(storeId))?.status
          if (now && !wanted.includes(now) && !old.includes(now))
            throw new MovedOn(`غيّر شخص آخر حالة المتجر إلى «${badgeOf(now, storeStatusLabels).label}».`)
          return now && wanted.includes(now)
        },
      ),
    )
  }

  async deleteStore(storeId: string) {
    await atEither(ApiEndpoints.adminStore(storeId), ApiEndpoints.organizationDetail(storeId), path =>
      this.api.delete(path, { receiveTimeout: seconds(10) }),
    )
  }

  createStoreBranch(storeId: string, data: JsonMap) {
    const isIt = ({ name, address }: AdminBranch) => name === data.branchName && address === toText(data.addressLine1)
    return atEither(ApiEndpoints.adminStoreBranches(storeId), ApiEndpoints.organizationBranches(storeId), path =>
      createNew(
        async () => AdminBranch.fromMap(savedIn(await this.api.post(path, { data, receiveTimeout: seconds(10) }))),
        async () => (await this.store(storeId))?.branches.filter(isIt) ?? [],
      ),
    )
  }

  private async store(storeId: string) {
    return (await this.stores()).find(store => store.ids.includes(storeId))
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

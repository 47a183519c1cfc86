import { type ApiClient, type ApiResponse, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException, passWhenGone } from '@/core/http/api-exception'
import { isSamePhone } from '@/core/phone/yemen-phone'
import { firstNumber, firstText, firstTruth, firstWhole, type JsonMap, toMap, toText } from '@/core/read/read'
import { MovedOn, unreadable } from '@/core/saving/until-answered'
import { createNew, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { changesAlone, hasAllSent, isUnchanged } from '@/data/edits'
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
    return atEither(ApiEndpoints.adminStores, ApiEndpoints.organizations, path =>
      createNew(
        async () => AdminStore.fromMap(savedIn(await this.api.post(path, { data, receiveTimeout: seconds(12) }))),
        () => this.stores(),
        store => hasAllSent(fieldsOf(store, data), data),
        ({ name }) => name,
      ),
    )
  }

  /** `before` is the store that the person saw. */
  async updateStore(id: string, changes: JsonMap, before?: AdminStore) {
    if (before && isUnchanged(changes)) return before
    const data = changesAlone(changes, before && fieldsOf(before, changes), async () => {
      const held = await this.store(id)
      return held && fieldsOf(held, changes)
    })
    const reply = await atEither(ApiEndpoints.adminStore(id), ApiEndpoints.organizationDetail(id), path =>
      this.api.patch(path, { data, receiveTimeout: seconds(12) }),
    )
    return AdminStore.fromMap(savedIn(reply))
  }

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
    ).catch(passWhenGone)
  }

  createStoreBranch(storeId: string, data: JsonMap) {
    return atEither(ApiEndpoints.adminStoreBranches(storeId), ApiEndpoints.organizationBranches(storeId), path =>
      createNew(
        async () => AdminBranch.fromMap(savedIn(await this.api.post(path, { data, receiveTimeout: seconds(10) }))),
        async () => {
          const store = await this.store(storeId)
          if (!store) throw unreadable()
          return store.branches
        },
        branch => hasAllSent(branchFieldsOf(branch, data), data),
        ({ name }) => name,
      ),
    )
  }

  private async store(storeId: string) {
    return (await this.stores()).find(store => store.ids.includes(storeId))
  }
}

const samePhoneAs = (sent: unknown, phone: string) => (isSamePhone(phone, sent) ? sent : phone)

/** A store under the names by which it is sent. */
function fieldsOf({ name, phone, type, status, raw }: AdminStore, sent: JsonMap) {
  // An administrator's "active" is stored as approved.
  const isAsSent = [status, sent.status].every(one => activeStatuses.includes(toText(one)))
  return {
    displayName: name,
    legalName: firstText(raw, 'legalName'),
    primaryPhone: samePhoneAs(sent.primaryPhone, phone),
    organizationType: type,
    status: isAsSent ? sent.status : status,
    ownerUserId: firstText(raw, 'owner.id', 'owner.publicId') || undefined,
    districtId: firstWhole(raw, 'districtId') ?? undefined,
  }
}

function branchFieldsOf({ name, phone, address, isHeadOffice, raw }: AdminBranch, sent: JsonMap) {
  return {
    branchName: name,
    phone: samePhoneAs(sent.phone, phone),
    addressLine1: address,
    isHeadOffice,
    districtId: firstWhole(raw, 'districtId') ?? undefined,
    latitude: firstNumber(raw, 'latitude') ?? undefined,
    longitude: firstNumber(raw, 'longitude') ?? undefined,
    supportsPickup: firstTruth(raw, 'supportsPickup') ?? undefined,
    supportsDelivery: firstTruth(raw, 'supportsDelivery') ?? undefined,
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

import type { ApiClient, ApiResponse } from '@/core/http/api-client'
import { dataOf } from '@/core/http/reply'
import { isMap } from '@/core/read/read'
import { getMerchantOrganizationId, requireMerchantOrganizationId } from '@/data/organizations/merchant-organization-id'
import { toldRows } from '@/data/organizations/told-rows'

/**
 * What the merchant's repositories share. Each resource has its own, in a folder beside this file; the store itself,
 * its branches and its employees are in `data/organizations`.
 *
 *     export class MerchantAuditRepository extends MerchantMarketRepository {
 *       async getAuditLogs() {
 *         const path = ApiEndpoints.organizationAuditLogs(await this.requireMerchantOrganizationId())
 *         return listOf(await this.api.get(path)).map(AuditEntryModel.fromMap)
 *       }
 *     }
 *     export const merchantAuditRepository = new MerchantAuditRepository(apiClient)
 */
export abstract class MerchantMarketRepository {
  constructor(protected readonly api: ApiClient) {}

  getMerchantOrganizationId() {
    return getMerchantOrganizationId(this.api)
  }

  requireMerchantOrganizationId() {
    return requireMerchantOrganizationId(this.api)
  }
}

/** The rows of a reply, in any of the envelopes that the merchant's endpoints use. One that holds no list fails. */
export const listOf = (reply: ApiResponse) =>
  toldRows(reply, 'data', 'items', 'orders', 'list', 'payments', 'invoices', 'ledger', 'transactions')

/**
 * The one record of a reply, bare or wrapped, also under one of `keys`. A reply that holds none fails with `failure`:
 * `recordOf(reply, 'تعذر تحميل تفاصيل الطلب')`.
 */
export function recordOf(reply: ApiResponse, failure: string, ...keys: string[]) {
  if (!isMap(reply.data)) throw new Error(failure)
  const outer = dataOf(reply)
  return [...keys, 'order', 'item', 'record', 'detail'].map(key => outer[key]).find(isMap) ?? outer
}

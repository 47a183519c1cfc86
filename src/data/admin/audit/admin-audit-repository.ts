import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { type JsonMap, toText } from '@/core/read/read'
import { mapIn, readWithin, rowsAnywhere } from '../admin-requests'
import { AuditEntry } from './audit-entry'

/** Without the filters that let everything through. */
export const filtersInUse = (filters: JsonMap) =>
  Object.fromEntries(Object.entries(filters).filter(([, value]) => toText(value).trim() && value !== 'ALL'))

export class AdminAuditRepository {
  constructor(private readonly api: ApiClient) {}

  async auditLogs(filters: JsonMap = {}) {
    const reply = await readWithin(this.api, ApiEndpoints.adminAuditLogs, { query: filtersInUse(filters) })
    return rowsAnywhere(reply).map(AuditEntry.fromMap)
  }

  async createAuditIntegrityCheckpoint() {
    return mapIn(await this.api.post(ApiEndpoints.adminAuditIntegrityCheckpoint))
  }
}

export const adminAuditRepository = new AdminAuditRepository(apiClient)

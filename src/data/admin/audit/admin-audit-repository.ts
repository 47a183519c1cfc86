import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstText, type JsonMap, toText } from '@/core/read/read'
import { mapIn, mapsIn, readWithin, rowsAnywhere } from '../admin-requests'
import { AuditEntry } from './audit-entry'

/** Without the filters that let everything through. */
export const filtersInUse = (filters: JsonMap) =>
  Object.fromEntries(Object.entries(filters).filter(([, value]) => toText(value).trim() && value !== 'ALL'))

const placeLists = {
  states: ApiEndpoints.adminLocationStates,
  cities: ApiEndpoints.adminLocationCities,
  districts: ApiEndpoints.locationDistricts,
}

export type PlaceLevel = keyof typeof placeLists

export class AdminAuditRepository {
  constructor(private readonly api: ApiClient) {}

  async auditLogs(filters: JsonMap = {}) {
    const reply = await readWithin(this.api, ApiEndpoints.adminAuditLogs, { query: filtersInUse(filters) })
    return rowsAnywhere(reply).map(AuditEntry.fromMap)
  }

  /** The names that the log can be filtered by. */
  async places(level: PlaceLevel) {
    const parentKeys = level === 'districts' ? ['cityId', 'city.id'] : ['stateId', 'governorateId', 'state.id']
    return mapsIn(await readWithin(this.api, placeLists[level], { patience: 5 })).map(raw => ({
      id: firstText(raw, 'id') || null,
      name: firstText(raw, 'nameAr', 'name', 'label', 'title'),
      parentId: firstText(raw, ...parentKeys),
    }))
  }

  async createAuditIntegrityCheckpoint() {
    return mapIn(await this.api.post(ApiEndpoints.adminAuditIntegrityCheckpoint))
  }
}

export const adminAuditRepository = new AdminAuditRepository(apiClient)

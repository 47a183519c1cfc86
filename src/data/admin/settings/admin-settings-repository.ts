import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { mapIn, mapsIn, readWithin } from '../admin-requests'
import { readFeatureFlag, readSetting } from './setting'

export class AdminSettingsRepository {
  constructor(private readonly api: ApiClient) {}

  async settings() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.adminSettings)).map(readSetting)
  }

  /** As the server holds it at this moment. */
  async newestSetting(key: string) {
    this.api.forgetReads()
    return (await this.settings()).findLast(setting => setting.key === key)
  }

  async featureFlags() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.adminFeatureFlags)).map(readFeatureFlag)
  }

  async localization() {
    return mapIn(await readWithin(this.api, ApiEndpoints.adminLocalization))
  }

  async upsertSetting(key: string, setting: { valueText: string; description: string; isPublic: boolean }) {
    await this.api.put(ApiEndpoints.adminSetting(key), { data: setting })
  }

  async upsertFeatureFlag(key: string, { enabled, description = '' }: { enabled: boolean; description?: string }) {
    await this.api.put(ApiEndpoints.adminFeatureFlag(key), {
      data: { enabled, description: description.trim() || undefined },
    })
  }
}

export const adminSettingsRepository = new AdminSettingsRepository(apiClient)

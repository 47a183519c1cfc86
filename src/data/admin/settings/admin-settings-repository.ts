import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstText, firstTruth, type JsonMap } from '@/core/read/read'
import { mapIn, mapsIn, readWithin } from '../admin-requests'

export type Setting = ReturnType<typeof readSetting>

const readSetting = (raw: JsonMap) => ({
  key: firstText(raw, 'key'),
  valueText: firstText(raw, 'valueText', 'value'),
  description: firstText(raw, 'description'),
  isPublic: firstTruth(raw, 'isPublic') ?? false,
  raw,
})

export type FeatureFlag = ReturnType<typeof readFeatureFlag>

const readFeatureFlag = (raw: JsonMap) => ({
  key: firstText(raw, 'key'),
  description: firstText(raw, 'description'),
  enabled: firstTruth(raw, 'enabled') ?? false,
  raw,
})

export class AdminSettingsRepository {
  constructor(private readonly api: ApiClient) {}

  async settings() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.adminSettings)).map(readSetting)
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

import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { wholeRecord } from '@/data/edits'
import { mapIn, mapsIn, readWithin } from '../admin-requests'
import { readFeatureFlag, readSetting, type Setting, valueToSend } from './setting'

export type SettingValues = Pick<Setting, 'valueText' | 'description' | 'isPublic'>

export class AdminSettingsRepository {
  constructor(private readonly api: ApiClient) {}

  async settings() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.adminSettings)).map(readSetting)
  }

  /** As the server holds it at this moment: a colleague may have just added it. */
  newestSetting(key: string) {
    this.api.forgetReads()
    return this.settingWith(key)
  }

  private async settingWith(key: string) {
    return (await this.settings()).findLast(setting => setting.key === key)
  }

  async featureFlags() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.adminFeatureFlags)).map(readFeatureFlag)
  }

  async localization() {
    return mapIn(await readWithin(this.api, ApiEndpoints.adminLocalization))
  }

  async upsertSetting(key: string, data: SettingValues | (() => Promise<SettingValues>)) {
    await this.api.put(ApiEndpoints.adminSetting(key), { data })
  }

  /** Gives the setting as it was sent. */
  async editSetting(setting: Setting, changes: Partial<SettingValues>) {
    const { key, valueText, description, isPublic } = setting
    const edited = { valueText, description, isPublic, ...changes }
    if (changes.valueText !== undefined) edited.valueText = valueToSend(changes.valueText, setting) ?? valueText
    if (changes.description !== undefined) edited.description = changes.description.trim()
    let saved = edited
    const read = async () => {
      const held = (await this.settingWith(key)) ?? setting
      return { valueText: held.valueText, description: held.description, isPublic: held.isPublic }
    }
    const toBody = (values: SettingValues) => {
      saved = values
      return values
    }
    const names = Object.keys(changes) as (keyof SettingValues)[]
    await this.upsertSetting(key, wholeRecord(read, edited, names, { toBody }))
    return saved
  }

  async upsertFeatureFlag(key: string, { enabled, description = '' }: { enabled: boolean; description?: string }) {
    await this.api.put(ApiEndpoints.adminFeatureFlag(key), {
      data: { enabled, description: description.trim() || undefined },
    })
  }
}

export const adminSettingsRepository = new AdminSettingsRepository(apiClient)

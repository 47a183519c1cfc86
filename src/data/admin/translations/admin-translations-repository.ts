import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstCode, firstText, type JsonMap } from '@/core/read/read'
import { mapsIn, readWithin } from '../admin-requests'

/** One text in one language. */
export type Translation = ReturnType<typeof readTranslation>

const readTranslation = (raw: JsonMap) => ({
  key: firstText(raw, 'key'),
  locale: firstText(raw, 'locale'),
  value: firstText(raw, 'value'),
  namespace: firstText(raw, 'namespace'),
  status: firstCode(raw, 'status'),
  raw,
})

export class AdminTranslationsRepository {
  constructor(private readonly api: ApiClient) {}

  async translationCatalog() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.adminI18nCatalog)).map(readTranslation)
  }

  async upsertTranslation({ key, locale, value, namespace, status }: Omit<Translation, 'raw'>) {
    await this.api.put(ApiEndpoints.adminI18nCatalogEntry(key), {
      data: {
        locale,
        value,
        namespace,
        platform: 'GLOBAL',
        status,
      },
    })
  }
}

export const adminTranslationsRepository = new AdminTranslationsRepository(apiClient)

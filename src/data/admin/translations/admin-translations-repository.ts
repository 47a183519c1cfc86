import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { firstCode, firstText, type JsonMap } from '@/core/read/read'
import { mapsIn, readWithin } from '../admin-requests'
import type { TranslationEntry } from './translation-entries'

/** One text in one language. */
export type Translation = ReturnType<typeof readTranslation>

const readTranslation = (raw: JsonMap) => ({
  key: firstText(raw, 'key', 'translationKey'),
  locale: firstText(raw, 'locale', 'language'),
  value: firstText(raw, 'value', 'text'),
  namespace: firstText(raw, 'namespace') || 'app',
  status: firstCode(raw, 'status'),
  raw,
})

export class AdminTranslationsRepository {
  constructor(private readonly api: ApiClient) {}

  async translationCatalog({ fresh = false } = {}) {
    if (fresh) this.api.forgetReads()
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

  /** Both texts of a key, the Arabic one first. */
  async saveEntry({ key, namespace, status, arabic, english }: TranslationEntry) {
    const entry = { key: key.trim(), namespace: namespace.trim() || 'app', status }
    await this.upsertTranslation({ ...entry, locale: 'ar', value: arabic.trim() })
    await this.upsertTranslation({ ...entry, locale: 'en', value: english.trim() })
  }
}

export const adminTranslationsRepository = new AdminTranslationsRepository(apiClient)

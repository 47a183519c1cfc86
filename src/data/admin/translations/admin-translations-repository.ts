import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { type Latest, latest, nothingLeft } from '@/core/http/body'
import { firstCode, firstText, type JsonMap } from '@/core/read/read'
import { isUnchanged, wholeRecord } from '@/data/edits'
import { mapsIn, readWithin } from '../admin-requests'
import { normalizeTranslations, type TranslationEntry } from './translation-entries'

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

const locales = ['ar', 'en'] as const

const textOf = (
  { key: _, namespace, status, arabic, english, ...rest }: TranslationEntry,
  locale: (typeof locales)[number],
) => ({
  ...nothingLeft(rest),
  locale,
  value: (locale === 'ar' ? arabic : english).trim(),
  namespace: namespace.trim() || 'app',
  status,
})

type TranslatedText = ReturnType<typeof textOf>

export class AdminTranslationsRepository {
  constructor(private readonly api: ApiClient) {}

  async translationCatalog() {
    return mapsIn(await readWithin(this.api, ApiEndpoints.adminI18nCatalog)).map(readTranslation)
  }

  async upsertTranslation(key: string, text: Latest<TranslatedText>) {
    const data = async () => ({ ...(await latest(text)), platform: 'GLOBAL' })
    await this.api.put(ApiEndpoints.adminI18nCatalogEntry(key.trim()), { data })
  }

  /** Both texts are saved, of a new key too; what the person left as it was goes back as the server holds it now. */
  async editEntry(entry: TranslationEntry, changes: Partial<TranslationEntry>) {
    if (isUnchanged(changes)) return entry
    const read = async () => {
      const rows = await this.translationCatalog()
      const alike = normalizeTranslations(rows.map(row => row.raw)).filter(one => one.key === entry.key)
      // A colleague may have moved it to another namespace.
      return alike.find(one => one.namespace === entry.namespace) ?? alike[0] ?? entry
    }
    const edited = { ...entry, ...changes }
    const names = Object.keys(changes) as (keyof TranslationEntry)[]
    let saved = edited
    for (const locale of locales) {
      const toBody = (values: TranslationEntry) => {
        saved = values
        return textOf(values, locale)
      }
      await this.upsertTranslation(entry.key, wholeRecord(read, edited, names, { toBody }))
    }
    return saved
  }
}

export const adminTranslationsRepository = new AdminTranslationsRepository(apiClient)

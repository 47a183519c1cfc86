import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { toMap } from '@/core/read/read'

export class TranslationRepository {
  constructor(private readonly api: ApiClient) {}

  /** The texts that the server words itself. One that is null there leaves ours in place. */
  async fetchCatalog(locale: string): Promise<Record<string, string>> {
    const queryParameters = { locale, platform: 'WEB' }
    const { data: reply } = await this.api.get(ApiEndpoints.translationsCatalog, { queryParameters })
    const texts = Object.entries(toMap(toMap(toMap(reply).data).translations))
    return Object.fromEntries(texts.filter(([, text]) => text != null).map(([key, text]) => [key, String(text)]))
  }
}

export const translationRepository = new TranslationRepository(apiClient)

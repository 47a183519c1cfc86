import { createStore } from 'zustand/vanilla'
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { TranslationCatalog } from '@/core/texts/texts'
import { type TranslationRepository, translationRepository } from './translation-repository'

const arabic = () => ({ languageCode: 'ar' })

/** The language of the app, which is Arabic whatever is asked for, and the server's texts for it. */
export class LocaleController {
  /** A new value after every load, also of the same language, so that those who watch it draw the new texts. */
  readonly store = createStore(arabic)
  private started?: Promise<void>

  constructor(
    private readonly local: LocalStorageService,
    private readonly translations: TranslationRepository,
    private readonly api: ApiClient,
  ) {}

  /** Brings the server's texts, once. For after the first page, which has its own. */
  start() {
    this.started ??= this.apply()
    return this.started
  }

  async setLocale() {
    await this.apply()
    await this.api.patch(ApiEndpoints.meLocale, { data: { locale: 'ar' } }).catch(() => {})
  }

  /** Fails when the server's texts do not come. */
  async loadCatalog() {
    const { languageCode } = this.store.getState()
    TranslationCatalog.merge(languageCode, await this.translations.fetchCatalog(languageCode))
    this.store.setState(arabic())
  }

  /** When the server's texts do not come, those that are there serve on. */
  async refreshCatalog() {
    await this.loadCatalog().catch(() => this.store.setState(arabic()))
  }

  private async apply() {
    await this.local.setLocaleCode('ar')
    await this.refreshCatalog()
  }
}

/** The language in the customer's settings. */
export class AppLocaleController {
  readonly store = createStore(arabic)

  constructor(private readonly local: LocalStorageService) {}

  async setLocale({ persist = true } = {}) {
    this.store.setState(arabic())
    if (persist) await this.local.setAppLocale('ar')
  }
}

export const localeController = new LocaleController(localStorageService, translationRepository, apiClient)
export const appLocaleController = new AppLocaleController(localStorageService)

import { startTexts } from './start-texts'

type Language = 'ar' | 'en'
export type TextParams = Readonly<Record<string, unknown>>

const builtIn = { ar: new Map<string, string>(Object.entries(startTexts)), en: new Map<string, string>() }
const fromServer = { ar: new Map<string, string>(), en: new Map<string, string>() }

const listeners = new Set<() => void>()
let version = 0

/** For the root view (`useSyncExternalStore`): texts that arrive later redraw what is on screen. */
export function subscribeTexts(listener: () => void) {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}

export const textsVersion = () => version

function put(table: Map<string, string>, texts: Readonly<Record<string, string>>) {
  for (const [key, text] of Object.entries(texts)) table.set(key, text)
  version += 1
  for (const listener of listeners) listener()
}

function languageOf(localeCode: string): Language {
  return localeCode.toLowerCase().startsWith('en') ? 'en' : 'ar'
}

/** How the modules with the app's own texts add themselves. */
export function addTexts(language: Language, texts: Readonly<Record<string, string>>) {
  put(builtIn[language], texts)
}

/** The texts that the administrators reworded on the server. They win over the app's own. */
export const TranslationCatalog = {
  /** A blank text counts as none, so that no label loses its word. */
  value(localeCode: string, key: string) {
    const text = fromServer[languageOf(localeCode)].get(key)
    return text?.trim() ? text : null
  },
  merge: (localeCode: string, texts: Readonly<Record<string, string>>) =>
    put(fromServer[languageOf(localeCode)], texts),
}

export class AppLocalizations {
  constructor(readonly locale: string) {}

  /** The text of a key, or the key itself. A placeholder without a parameter stays as it is. */
  t(key: string, params: TextParams = {}) {
    const own = builtIn[languageOf(this.locale)].get(key) ?? builtIn.ar.get(key)
    const text = TranslationCatalog.value(this.locale, key) ?? own ?? key
    return text.replace(/\{([^{}]+)\}/g, (placeholder, name) =>
      Object.hasOwn(params, name) ? String(params[name] ?? '') : placeholder,
    )
  }
}

const arabic = new AppLocalizations('ar')

/** The app speaks Arabic only; another language is asked for through its own `AppLocalizations`. */
export const tr = (key: string, params?: TextParams) => arabic.t(key, params)

import { AppLocalizations } from './texts'

/** Brings the Arabic texts that are not part of the first download. Without them `tr` answers their keys. */
export async function loadAllTexts() {
  await import('./arabic-texts')
}

export async function loadLocalizations(locale: string) {
  await (locale.toLowerCase().startsWith('en') ? import('./english-texts') : loadAllTexts())
  return new AppLocalizations(locale)
}

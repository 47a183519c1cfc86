import { AppLocalizations, addTexts } from './texts'

/** Brings the Arabic texts that are not part of the first download. Without them `tr` answers their keys. */
export async function loadAllTexts() {
  await Promise.all([import('./arabic-texts'), import('./account-texts'), import('./sign-in-texts'), loadOfficeTexts()])
}

/** What only the administration and the other offices read. */
export async function loadOfficeTexts() {
  const { adminTexts } = await import('./arabic/admin')
  addTexts('ar', adminTexts)
}

/** For whoever needs the texts in a named language; pages show Arabic and use `tr`. */
export async function loadLocalizations(locale: string) {
  await (locale.toLowerCase().startsWith('en') ? import('./english-texts') : loadAllTexts())
  return new AppLocalizations(locale)
}

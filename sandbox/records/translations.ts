/*
 * Holds reworded texts as one row for each key and language, starting from a few seeds. Each seed
 * becomes an Arabic and an English row with the same status, PUBLISHED unless it names another.
 */
import { perWorld, type World } from '../server/world'

/** One text in one language. */
export interface TranslationRow {
  key: string
  locale: string
  value: string
  namespace: string
  status: string
}

const seeds: [key: string, namespace: string, ar: string, en: string, status?: string][] = [
  ['app.name', 'app', 'برنتوفا', 'Brintova'],
  ['common.loading', 'common', 'جاري التحميل...', 'Loading...'],
  ['common.retry', 'common', 'إعادة المحاولة', 'Retry'],
  ['common.empty', 'common', 'لا توجد بيانات حالياً', ''],
  ['common.save', 'common', '', 'Save'],
  ['settings.title', 'app', 'الإعدادات', 'Settings'],
  ['campaign.ramadan', 'marketing', 'عروض رمضان على الزيوت والفلاتر', 'Ramadan offers on oils and filters', 'DRAFT'],
]

/** The texts that the administration has reworded; every other text is the app's own. */
export const translations = perWorld(() =>
  seeds.flatMap(([key, namespace, ar, en, status = 'PUBLISHED']) =>
    Object.entries({ ar, en }).map(([locale, value]): TranslationRow => ({ key, locale, value, namespace, status })),
  ),
)

/**
 * Key and locale together identify a row; the namespace doesn't count. A known row is overwritten
 * in its place, and a new one is stored as the very object handed in.
 */
export function saveTranslation(world: World, row: TranslationRow) {
  const stored = translations(world).find(one => one.key === row.key && one.locale === row.locale)
  if (stored) Object.assign(stored, row)
  else translations(world).push(row)
}

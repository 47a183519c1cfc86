import { first, firstMap, firstMaps, firstText, type JsonMap, toTrimmed } from '@/core/read/read'

/** One key with both its texts; a text that the catalogue lacks is empty. */
export interface TranslationEntry {
  key: string
  namespace: string
  arabic: string
  english: string
  status: string
}

export const identityOf = ({ namespace, key }: Pick<TranslationEntry, 'namespace' | 'key'>) => `${namespace}::${key}`
export const isComplete = (entry: TranslationEntry) => Boolean(entry.arabic && entry.english)

function mergeLocale(entry: TranslationEntry, map: JsonMap) {
  const locale = firstText(map, 'locale', 'lang', 'language').toLowerCase()
  const value = firstText(map, 'value', 'text', 'translation')
  if (locale.startsWith('ar')) entry.arabic ||= value
  if (locale.startsWith('en')) entry.english ||= value
  entry.status = firstText(map, 'status', 'state') || entry.status
}

/** The first text of a language stays; the last status does. */
function merge(entry: TranslationEntry, row: JsonMap) {
  for (const value of firstMaps(row, 'values')) mergeLocale(entry, value)
  const byLocale = firstMap(row, 'translations')
  entry.arabic ||= toTrimmed(first(byLocale, 'ar', 'ar-SA'))
  entry.english ||= toTrimmed(first(byLocale, 'en', 'en-US'))
  mergeLocale(entry, row)
  entry.arabic ||= firstText(row, 'ar', 'arabic', 'valueAr', 'arabicValue')
  entry.english ||= firstText(row, 'en', 'english', 'valueEn', 'englishValue')
}

/** One entry for each namespace and key, however the rows spread its texts. The incomplete ones first, then by key. */
export function normalizeTranslations(rows: readonly JsonMap[]) {
  const entries = new Map<string, TranslationEntry>()
  for (const row of rows) {
    const key = firstText(row, 'key', 'translationKey', 'name')
    if (!key) continue
    const namespace = firstText(row, 'namespace', 'module', 'scope') || 'app'
    const identity = identityOf({ namespace, key })
    const entry = entries.get(identity) ?? { key, namespace, arabic: '', english: '', status: 'PUBLISHED' }
    entries.set(identity, entry)
    merge(entry, row)
  }
  return [...entries.values()].sort(
    (a, b) => Number(isComplete(a)) - Number(isComplete(b)) || Number(a.key > b.key) - Number(a.key < b.key),
  )
}

export const namespacesOf = (entries: readonly TranslationEntry[]) =>
  [...new Set(entries.map(entry => entry.namespace))].sort()

export function translationStats(entries: readonly TranslationEntry[]) {
  const completeCount = entries.filter(isComplete).length
  return {
    totalCount: entries.length,
    completeCount,
    missingArabicCount: entries.filter(entry => !entry.arabic).length,
    missingEnglishCount: entries.filter(entry => !entry.english).length,
    namespaceCount: namespacesOf(entries).length,
    completionRate: entries.length ? Math.round((completeCount / entries.length) * 100) : 0,
  }
}

interface Filter {
  value: string
  label: string
  passes: (entry: TranslationEntry) => boolean
}

export const qualityFilters: Filter[] = [
  { value: 'all', label: 'كل الحالات', passes: () => true },
  { value: 'complete', label: 'مكتملة', passes: isComplete },
  { value: 'missingArabic', label: 'ناقص عربي', passes: entry => !entry.arabic },
  { value: 'missingEnglish', label: 'ناقص إنجليزي', passes: entry => !entry.english },
  { value: 'incomplete', label: 'غير مكتملة', passes: entry => !isComplete(entry) },
]

export const languageFilters: Filter[] = [
  { value: 'all', label: 'العربية والإنجليزية', passes: () => true },
  { value: 'ar', label: 'العربية موجودة', passes: entry => entry.arabic !== '' },
  { value: 'en', label: 'الإنجليزية موجودة', passes: entry => entry.english !== '' },
]

export const noTranslationFilters = { q: '', namespace: 'all', language: 'all', quality: 'all' }
export type TranslationFilters = typeof noTranslationFilters

/** Everything but the search text. */
export function applyFilters(
  entries: readonly TranslationEntry[],
  { namespace, language, quality }: TranslationFilters,
) {
  const chosen = [
    ...languageFilters.filter(filter => filter.value === language),
    ...qualityFilters.filter(filter => filter.value === quality),
  ]
  return entries.filter(
    entry => (namespace === 'all' || namespace === entry.namespace) && chosen.every(filter => filter.passes(entry)),
  )
}

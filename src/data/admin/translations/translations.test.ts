import { expect, test } from 'vitest'
import { TranslationCatalog, tr } from '@/core/texts/texts'
import { signedInAs } from '@/data/sandbox.fixture'
import { TranslationRepository } from '@/data/translations/translation-repository'
import { AdminTranslationsRepository } from './admin-translations-repository'
import { applyFilters, normalizeTranslations, noTranslationFilters, translationStats } from './translation-entries'

test.each([
  [[{ key: ' ' }, { name: 7, namespace: ' ', module: 'cart' }], [{ key: '7', namespace: 'cart', status: 'PUBLISHED' }]],
  [
    [
      { key: 'a', locale: 'ar', value: 'أ' },
      { key: 'a', lang: 'en-US', text: 'A', state: 'DRAFT' },
      { key: 'a', ar: 'ب' },
    ],
    [{ arabic: 'أ', english: 'A', status: 'DRAFT' }],
  ],
  [[{ key: 'a', translations: { ar: ' ', 'ar-SA': 'أ', 'en-US': 'A' } }], [{ arabic: '', english: 'A' }]],
  [
    [{ key: 'a', status: 'OWN', values: [{ locale: 'AR', value: 'أ', status: 'DRAFT' }] }],
    [{ arabic: 'أ', status: 'OWN' }],
  ],
  [
    [{ key: 'a' }, { key: 'a', scope: 'other' }],
    [{ namespace: 'app' }, { namespace: 'other' }],
  ],
])('merges %j', (rows, entries) => expect(normalizeTranslations(rows)).toMatchObject(entries))

test('what is incomplete comes first, is counted and can be filtered', () => {
  const entries = normalizeTranslations([{ key: 'b', ar: 'ب', en: 'B' }, { key: 'c', en: 'C' }, { key: 'a' }])
  expect(entries.map(entry => entry.key)).toEqual(['a', 'c', 'b'])
  expect(translationStats(entries)).toMatchObject({ completionRate: 33, missingArabicCount: 2, missingEnglishCount: 1 })
  expect(applyFilters(entries, { ...noTranslationFilters, quality: 'incomplete', language: 'en' })).toMatchObject([
    { key: 'c' },
  ])
})

test('a saved text reaches the app, and a blank one gives the label its own word back', async () => {
  const { api } = await signedInAs('admin')
  const save = async (key: string, arabic: string) => {
    const blank = { key, namespace: ' ', arabic: '', english: '', status: 'PUBLISHED' }
    await new AdminTranslationsRepository(api).editEntry(blank, { arabic, english: 'Save' })
    TranslationCatalog.merge('ar', await new TranslationRepository(api).fetchCatalog('ar'))
    return tr(key)
  }
  expect(await save('common.save', ' احفظ ')).toBe('احفظ')
  expect(await save('common.save', ' ')).toBe('حفظ')
  expect(await save('a/b?c', 'نص')).toBe('نص')
})

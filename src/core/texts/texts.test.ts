import { readdirSync, readFileSync } from 'node:fs'
import { beforeAll, expect, test, vi } from 'vitest'
import * as arabicAccount from './arabic/account'
import * as arabicAdmin from './arabic/admin'
import * as arabicAreas from './arabic/areas'
import * as arabicSignIn from './arabic/sign-in'
import * as englishAccount from './english/account'
import * as englishAdmin from './english/admin'
import * as englishAreas from './english/areas'
import { loadAllTexts, loadLocalizations } from './load-texts'
import { startTexts } from './start-texts'
import { AppLocalizations, subscribeTexts, TranslationCatalog, textsVersion, tr } from './texts'

const arabic = {
  ...startTexts,
  ...arabicSignIn.signInTexts,
  ...arabicAccount.accountTexts,
  ...arabicAreas.areasTexts,
  ...arabicAdmin.adminTexts,
}
const english = { ...englishAccount.accountTexts, ...englishAreas.areasTexts, ...englishAdmin.adminTexts }

beforeAll(() => loadAllTexts())

test('both languages have the same texts with the same placeholders', () => {
  const shape = (texts: Record<string, string>) =>
    Object.entries(texts)
      .map(([key, text]) => [key, ...(text.match(/\{\w+\}/g) ?? [])].join(' '))
      .sort()
  expect(shape(arabic)).toEqual(shape(english))
})

test('placeholders take their values as they are', () => {
  expect(tr('validation.min_length', { field: '{min}', min: 3 })).toBe('{min} يجب ألا يقل عن 3 أحرف')
  expect(tr('auth.otp.sent_to', { phone: '$&' })).toContain('إلى $&.')
  expect(tr('auth.otp.sent_to', { phone: null })).toContain('إلى .')
  expect(tr('auth.otp.sent_to')).toContain('{phone}')
  expect(tr('no.such {thing}', { thing: 'text' })).toBe('no.such text')
  expect(tr('constructor')).toBe('constructor')
})

test("the server's texts win, each in its language, and redraw the page", async () => {
  const redraw = vi.fn()
  const stop = subscribeTexts(redraw)
  const before = textsVersion()
  TranslationCatalog.merge('EN-us', { 'app.name': 'Shop' })
  TranslationCatalog.merge('ar', { 'cart.title': 'سلتي' })
  stop()
  TranslationCatalog.merge('fr', { 'cart.title': 'سلة المشتريات' })
  expect([redraw.mock.calls.length, textsVersion() - before]).toEqual([2, 3])

  const inEnglish = await loadLocalizations('en')
  expect([tr('app.name'), tr('cart.title')]).toEqual(['برنتوفا', 'سلة المشتريات'])
  expect([inEnglish.t('app.name'), inEnglish.t('cart.title')]).toEqual(['Shop', 'Cart'])
  expect(new AppLocalizations('fr').t('common.retry')).toBe('إعادة المحاولة')
})

test('no sentence tells people how the app is built', () => {
  const builders =
    /باك ?[إا]?ند|السيرفر|(من|على|يرجع) الخادم|(من|في|داخل) قاعدة البيانات|وهمية|ثيم|\b(API|Backend|Firebase|Base64|OTP)\b(?!:)/
  const said = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(name => /\.tsx?$/.test(name) && !/\.(test|fixture)\./.test(name))
    .flatMap(name => readFileSync(`src/${name}`, 'utf8').split('\n'))
    .filter(line => /[ء-ي]/.test(line) && builders.test(line))
  expect(said).toEqual([])
})

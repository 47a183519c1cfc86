import { expect, test } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import { fitsExactly, resolveVehicleCompatibility } from './exact-fitment'
import { compatibilityFor, compatibilityLabel, ListingVehicleCompatibility } from './fitment'
import { ListingDetail } from './listing-detail'

const corolla = { makeId: 1, makeName: 'تويوتا', modelId: 10, modelName: 'كورولا', yearValue: 2015 }
const itsRow = { makeId: 1, modelId: 10, yearFrom: 2012, yearTo: 2018 }
const part = (rows: JsonMap[], own = {}) => ListingDetail.fromMap({ id: 1, compatibilities: rows, ...own })

test.each([
  [{ make: { nameAr: 'تويوتا' }, modelName: ' كورولا ', yearTo: 2015 }, 'تويوتا • كورولا • ... - 2015'],
  [{ engine_code: '2ZR', notes: 'x' }, 'محرك 2ZR'],
  [{ notes: 'كل الموديلات' }, 'كل الموديلات'],
  [{}, 'توافق مسجل في بيانات المنتج.'],
])('the registered cars %o read: %s', (row, label) =>
  expect(compatibilityLabel(ListingVehicleCompatibility.fromMap(row))).toBe(label),
)

test.each([
  ['matches', corolla, [itsRow], 'compatible'],
  ['another model', corolla, [{ ...itsRow, modelId: 11 }], 'notCompatible'],
  ['too new', { ...corolla, yearValue: 2019 }, [itsRow], 'notCompatible'],
  ['an open end', { ...corolla, yearValue: 2024 }, [{ ...itsRow, yearTo: null }], 'compatible'],
  ['another engine', { ...corolla, engineCode: '1ZR' }, [{ ...itsRow, engineCode: '2ZR' }], 'notCompatible'],
  [
    'the engine written otherwise',
    { ...corolla, engineCode: '2zr fe' },
    [{ ...itsRow, engineCode: '2ZR-FE' }],
    'compatible',
  ],
  ['no registered cars', corolla, [], 'insufficientInformation'],
  ['no year', { ...corolla, yearValue: 0 }, [itsRow], 'insufficientInformation'],
  ['no car', null, [itsRow], 'insufficientInformation'],
])('%s: %s', (_case, car, rows, status) => expect(compatibilityFor(part(rows), car).status).toBe(status))

test('the closest row tells what is still missing of the car', () => {
  const rows = [
    { ...itsRow, engineCode: '2ZR', transmissionType: 'CVT' },
    { ...itsRow, variantId: 3 },
  ]
  expect(compatibilityFor(part(rows), corolla)).toMatchObject({
    status: 'needsVerification',
    message: 'تطابق البيانات الأساسية، لكن يلزم استكمال الفئة أو التأكد من البائع.',
    canOrder: true,
  })
})

test('the server decides where it has; a part for all cars needs no car', () => {
  const refused = part([itsRow], { compatibilityResult: { status: 'not_compatible', can_order: true } })
  expect(compatibilityFor(refused, corolla)).toMatchObject({ status: 'notCompatible', canOrder: true })
  expect(compatibilityFor(part([], { isUniversal: true }), null)).toMatchObject({
    status: 'compatible',
    canOrder: true,
  })
})

const named = { makeName: 'هيونداي', modelName: 'أكسنت', year: '2014' }
test.each([
  ['by number', corolla, itsRow, true],
  ['by name, whatever the spelling', named, { makeName: 'هيونداى', modelName: 'اكسنت' }, true],
  ['a name that only begins the same', named, { makeName: 'هيونداي', modelName: 'أكسنت فيرنا' }, false],
  ['by a note alone', named, { notes: 'هيونداي أكسنت 2017 إلى 2012' }, true],
  ['outside the years of a note', { ...named, year: 2018 }, { notes: 'هيونداي أكسنت 2017 إلى 2012' }, false],
  ['from a year on', corolla, { ...itsRow, yearTo: null }, true],
  ['a variant that the car does not name', corolla, { ...itsRow, variantId: 3 }, false],
  ['an engine that the car does not name', corolla, { ...itsRow, engineCode: '2ZR' }, false],
  ['a car without a year', { ...corolla, yearValue: null }, itsRow, false],
])('made for this very car, %s: %s', (_case, car, row, fits) => expect(fitsExactly(part([row]), car)).toBe(fits))

test.each([
  ['no car', null, itsRow, 'base'],
  ['a match', corolla, itsRow, 'متوافقة مع سيارتك'],
  ['details missing', corolla, { ...itsRow, variantId: 3 }, 'تحتاج تحققًا إضافيًا'],
  ['another variant', { ...corolla, variantId: 4 }, { ...itsRow, variantId: 3 }, 'غير متوافقة مع سيارتك'],
  ['another make', { ...corolla, makeId: 2 }, itsRow, 'غير متوافقة مع سيارتك'],
  ['car incomplete', { makeId: 1 }, itsRow, 'تعذر التحقق من التوافق'],
])('the page checks the verdict against the registered cars: %s', (_case, car, row, title) => {
  const base = { ...compatibilityFor(part([]), corolla), title: 'base' }
  expect(resolveVehicleCompatibility(base, part([row]), car).title).toBe(title)
})

test('a match neither overrules a refusal nor spares a question to the seller', () => {
  const base = compatibilityFor(part([itsRow]), corolla)
  const resolved = (own: Partial<typeof base>) =>
    resolveVehicleCompatibility({ ...base, ...own }, part([itsRow]), corolla)
  expect(resolved({ status: 'notCompatible', title: 'لا' })).toMatchObject({ title: 'لا' })
  expect(resolved({ status: 'needsVerification', title: 'ربما' })).toMatchObject({
    title: 'ربما',
    requiresSellerConfirmation: true,
  })
  const late = resolveVehicleCompatibility(base, part([itsRow]), { ...corolla, yearValue: 2020 })
  expect(late.message).toBe('سنة سيارتك (2020) خارج نطاق السنوات المحدد لهذه القطعة.')
})

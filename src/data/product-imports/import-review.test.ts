import { expect, test } from 'vitest'
import { signedInAs, testMarket, type Who } from '@/data/sandbox.fixture'
import { ImportReviewer } from './import-review'
import { ProductImportsRepository } from './product-imports-repository'

const head = 'product_name,part_number,condition_type,price_yer,stock_quantity'

async function reader(who: Who, readsListings: boolean) {
  const { api } = await signedInAs(who)
  const imports = new ProductImportsRepository(api)
  return async (branchId: string, ...rows: string[]) => {
    const bytes = new TextEncoder().encode([head, ...rows].join('\n'))
    const { id } = await imports.upload({ branchId, file: { name: 'parts.csv', type: 'text/csv', bytes } })
    const review = await new ImportReviewer(api).review(id, { readsListings })
    return { ...review, confirm: () => imports.confirm(id) }
  }
}

test.each<[Who, string, string, string]>([
  ['merchantOwner', '111', '112', 'الفرع الرئيسي'],
  // It has no list of what it offers, only its earlier files.
  ['warehouseUser', '311', '312', 'المستودع'],
])(
  '%s mends a row and sends the whole file again: the others are known in that branch',
  async (who, at, other, name) => {
    const read = await reader(who, who === 'merchantOwner')
    const twice = ['سير مروحة,Z-1,,7500,4', 'كمبروسر,,USED,80000,1']
    const first = await read(at, ...twice, 'رديتر,,,,2')
    expect(first).toMatchObject({
      branchName: name,
      rows: [{ isThere: false }, { isThere: false }, { isThere: false }],
    })
    await first.confirm()

    const whole = [...twice, 'رديتر,,,9000,2', 'كمبروسر,,NEW,90000,1', 'سير آخر,z ١,,7000,1']
    const isThere = async (branch: string) => (await read(branch, ...whole)).rows.map(row => row.isThere)
    expect(await isThere(at)).toEqual([true, true, false, false, true])
    expect(await isThere(other)).toEqual([false, false, false, false, false])
  },
)

test('a warehouse that sends an old file again is told so, however many came since', async () => {
  const read = await reader('warehouseUser', false)
  const file = Array.from({ length: 3 }, (_, n) => `سير,OLD-${n},,7500,4`)
  await (await read('311', ...file)).confirm()
  for (let n = 0; n < 6; n += 1) await (await read('311', `سير,NEW-${n},,7500,4`)).confirm()
  expect((await read('311', ...file)).rows.map(row => row.isThere)).toEqual([true, true, true])
})

test('thousands written with a point are doubted; a price that is refused anyway is not, nor is an honest fuse', async () => {
  const read = await reader('merchantOwner', true)
  const cheapIn = async (...prices: string[]) =>
    (await read('111', ...prices.map(price => `فيوز,,,${price},1`))).rows.map(row => row.isCheap)
  expect(await cheapIn('15.9', '250', '15900', '0')).toEqual([true, true, false, false])
  expect(await cheapIn('250.000')).toEqual([true])
  expect(await cheapIn('100', '350.00', '15900')).toEqual([false, false, false])
})

test('a file as an Arabic Excel saves it is read whole, and a shortened or repeated part number is doubted', async () => {
  const { api } = await signedInAs('merchantOwner')
  const imports = new ProductImportsRepository(api)
  const saved = (sign: string) =>
    [head, 'سير,0986,,7500,4', '"سير ""أ"",\nجديد",4.46E+09,,900,1', 'سير آخر,0 986,,7500,4']
      .map(row => row.replace(/,(?!\n)/g, sign))
      .join('\r\n')
  const inWindows = new Map(
    [...'سيرأجدآخ'].map((letter, at) => [letter, [211, 237, 209, 195, 204, 207, 194, 206][at] ?? 0]),
  )
  const files = [
    Uint8Array.from(saved(';'), letter => inWindows.get(letter) ?? letter.charCodeAt(0)),
    new Uint8Array(Uint16Array.from(`\uFEFF${saved('\t')}`, letter => letter.charCodeAt(0)).buffer),
  ]
  for (const bytes of files) {
    const { id } = await imports.upload({ branchId: '111', file: { name: 'parts.csv', type: '', bytes } })
    expect((await new ImportReviewer(api).review(id, { readsListings: true })).rows).toMatchObject([
      { productName: 'سير', partNumber: '0986', price: '7500', isShortened: false, isRepeated: false },
      { productName: 'سير "أ", جديد', partNumber: '4.46E+09', quantity: '1', isShortened: true, isRepeated: false },
      { productName: 'سير آخر', isRepeated: true },
    ])
  }
})

test('where the store’s products cannot be read the file can be looked at all the same', async () => {
  const market = testMarket()
  const review = async (who: Who) =>
    new ImportReviewer((await market.signIn(who)).api).review('imp-2', { readsListings: true })
  expect(await review('admin')).toMatchObject({ branchName: 'الفرع رقم 111', knowsBranch: true, rows: [{}, {}] })
  await market.control({ fail: { path: '/merchant/listings', status: 504, times: 9 } })
  expect(await review('merchantOwner')).toMatchObject({
    branchName: 'الفرع الرئيسي',
    knowsBranch: false,
    rows: [{}, {}],
  })
})

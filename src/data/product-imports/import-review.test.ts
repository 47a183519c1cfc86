import { expect, test } from 'vitest'
import { signedInAs, type Who } from '@/data/sandbox.fixture'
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

    const whole = [...twice, 'رديتر,,,9000,2', 'كمبروسر,,NEW,90000,1', 'سير آخر,z-1,,7000,1']
    const isThere = async (branch: string) => (await read(branch, ...whole)).rows.map(row => row.isThere)
    expect(await isThere(at)).toEqual([true, true, false, false, true])
    expect(await isThere(other)).toEqual([false, false, false, false, false])
  },
)

test('thousands written with a point are doubted, and a price that is refused anyway is not', async () => {
  const read = await reader('merchantOwner', true)
  const { rows } = await read('111', 'أ,,,15.900,1', 'ب,,,250.000,1', 'ج,,,15900,1', 'د,,,0,1')
  expect(rows.map(row => row.isCheap)).toEqual([true, true, false, false])
})

import { describe, expect, test } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import { imageBlockMark } from '@/data/marketplace/listing-images'
import { signedInAs } from '@/data/sandbox.fixture'
import { AdminProduct } from './admin-product'
import { AdminProductsRepository } from './admin-products-repository'
import { type ProductValues, productDraftOf, productPayload, productValues, saveProduct } from './product-form'
import { type ProviderChoice, providerChoiceFromProduct, providerChoices } from './provider-choices'

const ownChoice = (raw: JsonMap) => providerChoiceFromProduct(raw) as ProviderChoice

test.each([
  [{ availableQuantity: 3 }, 'LOW_STOCK'],
  [{ stock: '4' }, 'IN_STOCK'],
  [{ quantity: -1 }, 'OUT_OF_STOCK'],
  [{ quantity: 2, lowStockThreshold: 0 }, 'LOW_STOCK'],
  [{ quantity: 0, stock_status: 'in_stock' }, 'IN_STOCK'],
  [{ availableQuantity: '12.5', stockStatus: 'LIMITED' }, 'OUT_OF_STOCK'],
])('the stock of %j', (raw, status) => expect(AdminProduct.fromMap(raw).stockStatus).toBe(status))

test.each([
  [{ imageUrl: '/own', product: { media: { data: [{ url: '/b' }, { url: '/a', is_primary: true }] } } }, '/a'],
  [{ photo_url: 'uploads/a.jpg' }, '/uploads/a.jpg'],
  [{ imageUrl: 'javascript:alert(1)', images: [{ mediaUrl: '', url: '/a' }] }, ''],
  [{ description: `نص [[${imageBlockMark}:["https://x.test/a.png"]]]` }, 'https://x.test/a.png'],
])('the picture of %j', (raw, url) => expect(AdminProduct.fromMap(raw).imageUrl).toBe(url))

describe('an edit', () => {
  const block = `[[${imageBlockMark}:["data:image/png;base64,AAAA"]]]`
  const stored = { title: 'فحمات', unitPrice: 1499.6, lowStockThreshold: 0, status: 'SUSPENDED', condition: 'OPEN_BOX' }
  const raw = { ...stored, description: `أصلي  ${block}`, organization: { publicId: 'O7' }, branchId: 'B4' }
  const product = AdminProduct.fromMap(raw)
  const payload = (changes: Partial<ProductValues>, provider = ownChoice(raw)) =>
    productPayload({ ...productValues(product), ...changes }, provider, product)

  test('sends what was changed, and nothing else', () => {
    expect(productValues(product).description).toBe('أصلي')
    const sent = (changes: Partial<ProductValues>) => JSON.parse(JSON.stringify(payload(changes)))
    expect(sent({})).toEqual({})
    expect(sent({ price: '١٬٥٠٠', sku: '' })).toEqual({ unitPrice: 1500 })
    const putBack = productPayload(productValues(product), ownChoice(raw), product, { price: '1499.6' })
    expect(putBack.unitPrice).toBe(1499.6)
  })

  test('keeps the pictures inside a description until the picture is changed', () => {
    expect(payload({ description: 'بديل' }).description).toBe(`بديل\n${block}`)
    expect(payload({ imageUrl: '' })).toMatchObject({ description: 'أصلي', imageUrl: '' })
  })

  test('resumed without the picture that was picked, keeps the stored one', () => {
    const picture = { name: 'a.png', type: '', bytes: Uint8Array.of(1) }
    expect(productDraftOf({ price: '5', picture, imageUrl: '/a' })).toEqual({ price: '5', imageUrl: '/a' })
  })

  test('leaves the old branch behind in a store without branches', () => {
    const [store] = providerChoices([{ id: 8, name: 'النور' }])
    expect(payload({ provider: store?.key }, store).branchId).toBeNull()
  })
})

describe('with the server', () => {
  async function office() {
    const client = await signedInAs('admin')
    const repository = new AdminProductsRepository(client.api)
    return { ...client, repository, before: await repository.adminProducts() }
  }

  const picture = { name: 'a.PNG', type: '', bytes: Uint8Array.of(137, 80, 78, 71, 13, 10, 26, 10) }

  test('a new product whose answer was lost is one, with its picture', async () => {
    const { repository, before, control } = await office()
    const values = { ...productValues(), title: 'مساحات', price: '٢٬٥٠٠٫٥', quantity: '٧', picture }
    const kept: Partial<ProductValues>[] = []
    await control({ failAfterWrite: { path: '/admin/products', method: 'POST', status: 504 } })
    await saveProduct(repository, values, ownChoice(before[0]?.raw ?? {}), undefined, one => kept.push(one))

    const [added, ...others] = await repository.adminProducts()
    expect(others).toHaveLength(before.length)
    expect(added).toMatchObject({ title: 'مساحات', unitPrice: 2500.5, availableQuantity: 7, status: 'ACTIVE' })
    expect(kept).toEqual([{ imageUrl: added?.imageUrl, picture: null }])
  })

  test('a colleague’s price stands beside a mended name, and stock is counted once', async () => {
    const { repository, before, control, sent } = await office()
    const product = before[0] as AdminProduct
    const provider = ownChoice(product.raw)
    const edit = (changes: Partial<ProductValues>) =>
      saveProduct(repository, { ...productValues(product), ...changes }, provider, product, () => {})
    const unitPrice = Number(product.unitPrice) + 77
    await repository.updateAdminProduct(product.id, { unitPrice })
    await edit({ title: 'اسم جديد' })

    await control({ failAfterWrite: { path: '/admin/products/*', method: 'PATCH', status: 504 } })
    sent.length = 0
    const quantity = product.availableQuantity + 20
    await edit({ quantity: String(quantity) })
    expect(sent.filter(({ method }) => method === 'PATCH')).toHaveLength(1)
    const now = (await repository.adminProducts()).find(one => one.id === product.id)
    expect(now).toMatchObject({ title: 'اسم جديد', unitPrice, availableQuantity: quantity })
  })

  test('deleting many goes on past those that fail, and past one that a colleague has deleted', async () => {
    const { repository, before } = await office()
    const ids = before.slice(0, 7).map(product => product.id)
    const deleted = await repository.deleteAdminProducts(['', 'gone', ...ids])
    expect(deleted.toSorted()).toEqual(['gone', ...ids].toSorted())
    expect(await repository.adminProducts()).toEqual(before.slice(7))
  })
})

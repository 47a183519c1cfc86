import { expect, test } from 'vitest'
import { emptyListing, type ListingValues } from '../form/listing-values'
import { inStore, newPicture } from '../store.fixture'
import { ListingCreation } from './listing-creation'
import { quickFill } from './quick-fill'

async function newListing() {
  const store = await inStore()
  const [category] = await store.repository.getCategories()
  const values = {
    ...emptyListing,
    title: 'مضخة جديدة',
    partNumber: 'NEW-1',
    categoryId: category?.id ?? '',
    price: '١٬٥٠٠',
    salePrice: '0',
    quantity: '4',
    picture: newPicture(),
  }
  const creation = new ListingCreation(store.repository)
  return {
    ...store,
    publish: (own: Partial<ListingValues> = {}) =>
      store.api.once(() => creation.save({ ...values, ...own }, store.branch, { publishNow: true })),
    made: async () => (await store.repository.getMyListings()).filter(one => one.title === values.title),
    products: async () => (await store.call('GET', '/catalog/products?partNumber=NEW-1')).data.items,
  }
}

test.each(['/files', '/catalog/products', '/merchant/listings'])(
  'the line breaks after %s: the second press makes one listing of one product',
  async path => {
    const { line, publish, made, products } = await newListing()
    line.breaksAt = path
    await expect(publish()).rejects.toThrow('لم يصل تأكيد الحفظ بعد')
    Object.assign(line, { breaksAt: '', isBroken: false })
    await publish()
    expect(await made()).toMatchObject([{ status: 'ACTIVE', unitPrice: 1500, salePrice: null, availableQuantity: 4 }])
    expect(await products()).toHaveLength(1)
  },
)

test('a form that is corrected after a lost answer corrects the listing, and makes no second one', async () => {
  const { line, publish, made } = await newListing()
  line.breaksAt = '/merchant/listings'
  await expect(publish()).rejects.toThrow()
  Object.assign(line, { breaksAt: '', isBroken: false })
  await publish({ price: '1700' })
  expect(await made()).toMatchObject([{ status: 'ACTIVE', unitPrice: 1700 }])
})

test('a 504 after the listing was stored is found out by reading; a refused publication leaves a draft', async () => {
  const { control, publish, made, writes } = await newListing()
  await control({
    failAfterWrite: { path: '/merchant/listings', status: 504 },
    fail: { path: '/merchant/listings/*', method: 'PATCH', status: 422 },
  })
  expect(await publish()).toMatchObject({ isComplete: false })
  expect(await made()).toMatchObject([{ status: 'DRAFT' }])
  expect(writes('/merchant/listings')).toHaveLength(1)
})

test('a product of the catalogue is offered as it is', async () => {
  const { repository, publish, writes, made } = await newListing()
  const { filled } = await quickFill('04465-0k340', code => repository.lookupProductByCode(code))
  await publish({ ...filled, title: 'مضخة جديدة' })
  expect(await made()).toMatchObject([{ productId: filled.existingProductId, partNumber: '04465-0K340' }])
  expect([...writes('/files'), ...writes('/catalog/products')]).toEqual([])
})

test('a code that names no product clears the last one, and a failed search is not "not found"', async () => {
  const { repository, control } = await inStore()
  const fill = (code: string) => quickFill(code, one => repository.lookupProductByCode(one))
  // The free search has one hit for this, which is another part.
  expect((await fill('04465-0K34')).filled).toMatchObject({ existingProductId: '', partNumber: '04465-0K34' })
  expect((await fill('{"id":"abc","name":"فلتر"}')).filled).toMatchObject({ existingProductId: '', title: 'فلتر' })
  expect((await fill('https://x.example/p')).message).toContain('الرابط')
  expect((await fill('https://x.example')).message).not.toContain('الرابط')
  await control({ fail: { path: '/catalog/products', status: 503 } })
  expect((await fill('123')).message).toContain('تعذر البحث')
})

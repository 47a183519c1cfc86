import { expect, onTestFinished, test, vi } from 'vitest'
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
  let kept = '{}'
  const shelf = {
    read: () => JSON.parse(kept),
    keep: (open: object) => {
      kept = JSON.stringify(open)
    },
  }
  return {
    ...store,
    /** Every press is the first after a reload. */
    publish: (own: Partial<ListingValues> = {}, branch = store.branch) =>
      store.api.once(() =>
        new ListingCreation(store.repository, shelf).save(structuredClone({ ...values, ...own }), branch, {
          publishNow: true,
        }),
      ),
    made: async () => (await store.repository.getMyListings()).filter(one => one.title.startsWith(values.title)),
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

async function afterLostAnswer(own: Partial<ListingValues> = {}) {
  const store = await newListing()
  store.line.breaksAt = '/merchant/listings'
  await expect(store.publish(own)).rejects.toThrow()
  Object.assign(store.line, { breaksAt: '', isBroken: false })
  return store
}

test('a price, title and branch corrected after a lost answer correct the one listing', async () => {
  const { publish, made, branches, writes } = await afterLostAnswer()
  await publish({ price: '1700', title: 'مضخة جديدة أصلية' }, branches[1])
  expect(await made()).toMatchObject([
    { status: 'ACTIVE', unitPrice: 1700, title: 'مضخة جديدة أصلية', branchName: branches[1]?.name },
  ])
  expect([writes('/files').length, writes('/catalog/products').length]).toEqual([1, 1])
})

test('a corrected part number puts the first listing away, and its stock is not counted twice', async () => {
  const { publish, made } = await afterLostAnswer()
  expect((await publish({ partNumber: 'NEW-2' })).message).toContain('أُرشفت')
  expect(await made()).toMatchObject([
    { status: 'ACTIVE', partNumber: 'NEW-2', availableQuantity: 4 },
    { status: 'ARCHIVED', availableQuantity: 0 },
  ])
})

test('a listing that was published from the list meanwhile is not overwritten by the next part', async () => {
  const { publish, made, repository } = await afterLostAnswer()
  await repository.updateListingStatus((await made())[0]?.id ?? '', 'ACTIVE')
  await publish({ title: 'مضخة جديدة أخرى' })
  expect(await made()).toMatchObject([{ title: 'مضخة جديدة أخرى' }, { title: 'مضخة جديدة', status: 'ACTIVE' }])
})

test('a phone whose clock is ahead still finds its listing', async () => {
  const { now } = Date
  const ahead = vi.spyOn(Date, 'now').mockImplementation(() => now() + 120_000)
  onTestFinished(() => ahead.mockRestore())
  const { publish, made } = await afterLostAnswer()
  await publish({ price: '1700' })
  expect(await made()).toMatchObject([{ unitPrice: 1700 }])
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

test('an older listing of the same catalogue product is not taken for one that never arrived', async () => {
  const { repository, publish, made, control } = await newListing()
  const { filled } = await quickFill('04465-0k340', code => repository.lookupProductByCode(code))
  const offer = { ...filled, title: 'مضخة جديدة' }
  await publish(offer)
  await control({ fail: { path: '/merchant/listings', method: 'POST', status: 504 } })
  await expect(publish(offer)).rejects.toThrow('لم يصل تأكيد الحفظ بعد')
  await publish({ ...offer, price: '1700' })
  expect(await made()).toMatchObject([{ unitPrice: 1700 }, { unitPrice: 1500 }])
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

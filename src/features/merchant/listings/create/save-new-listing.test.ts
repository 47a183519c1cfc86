import { expect, test } from 'vitest'
import { type PressOptions, SaveNotFound, type SentPosts } from '@/core/saving/press'
import { CatalogCategory } from '@/data/marketplace/catalog-category'
import { categoryChoices } from '@/data/merchant/listings/catalog-models'
import { emptyListing, type ListingValues } from '../form/listing-values'
import { inStore, newPicture } from '../store.fixture'
import { quickFill } from './quick-fill'
import { saveNewListing } from './save-new-listing'

async function newListing() {
  const store = await inStore()
  const [category] = await store.repository.getCategories()
  let values: ListingValues = {
    ...emptyListing,
    title: 'مضخة جديدة',
    partNumber: 'NEW-1',
    categoryId: category?.id ?? '',
    branchId: store.branch.id,
    price: '١٬٥٠٠',
    salePrice: '0',
    quantity: '4',
    picture: newPicture(),
  }
  const keep = (changes: Partial<ListingValues>) => {
    values = { ...values, ...changes }
  }
  let goesOn: SentPosts | undefined
  const onSent = (posts: SentPosts) => {
    goesOn = structuredClone(posts)
  }
  return {
    ...store,
    /** Every press is the first after a reload, which has the form's draft and nothing else: it goes on with the last. */
    publish(own: Partial<ListingValues> = {}, options: PressOptions = {}) {
      keep(structuredClone(own))
      const { api } = store.openTab()
      const isUnchanged = !Object.keys(own).length
      return api.once(() => saveNewListing(store.repositoryOver(api), values, keep), {
        goesOn: isUnchanged ? goesOn : undefined,
        onSent,
        ...options,
      })
    },
    made: async () =>
      (await store.repository.getMyListings({ forceRefresh: true })).filter(one => one.title.startsWith('مضخة جديدة')),
    products: async () => (await store.call('GET', '/catalog/products?partNumber=NEW-1')).data.items,
  }
}

test.each(['/files', '/catalog/products', '/merchant/listings'])(
  'the line breaks after %s, and the page is loaded anew: the confirmation makes one listing of one product',
  async path => {
    const { line, publish, made, products } = await newListing()
    line.breaksAt = path
    await expect(publish()).rejects.toMatchObject({ unknownOutcome: true })
    Object.assign(line, { breaksAt: '', isBroken: false })
    await publish()
    expect(await made()).toMatchObject([{ status: 'ACTIVE', unitPrice: 1500, salePrice: null, availableQuantity: 4 }])
    expect(await products()).toHaveLength(1)
  },
)

test.each([
  ['/files', []],
  ['/catalog/products', []],
  ['/merchant/listings', [{ status: 'ACTIVE' }]],
])(
  'opened again after the answer of %s was lost, the form sends no listing, and publishes one that is there',
  async (path, found) => {
    const { line, publish, made, products, writes } = await newListing()
    line.breaksAt = path
    await expect(publish()).rejects.toMatchObject({ unknownOutcome: true })
    Object.assign(line, { breaksAt: '', isBroken: false })
    const looked = await publish({}, { onlyLooks: true }).catch(error => error)
    expect(looked).toEqual(
      found.length ? expect.objectContaining({ message: expect.any(String) }) : new SaveNotFound(true),
    )
    expect(await made()).toMatchObject(found)
    expect(writes('/merchant/listings')).toHaveLength(found.length)
    await publish()
    expect([(await made()).length, (await products()).length]).toEqual([1, 1])
  },
)

test('a listing whose answer was lost is known again after its price was corrected in the list', async () => {
  const { line, publish, made, call } = await newListing()
  line.breaksAt = '/merchant/listings'
  await expect(publish({ price: '950' })).rejects.toMatchObject({ unknownOutcome: true })
  Object.assign(line, { breaksAt: '', isBroken: false })
  await call('PATCH', `/merchant/listings/${(await made())[0]?.id}`, { unitPrice: 9500, title: 'مضخة جديدة أصلية' })
  await publish({}, { onlyLooks: true })
  expect(await made()).toMatchObject([{ unitPrice: 9500 }])
})

test('who left while it was being published has a draft, and is told so after a reload', async () => {
  const { line, publish, made } = await newListing()
  line.breaksAt = '/merchant/listings'
  await expect(publish()).rejects.toMatchObject({ unknownOutcome: true })
  Object.assign(line, { breaksAt: '', isBroken: false })
  expect(await publish({}, { onlyLooks: true, hasLeft: () => true })).toMatchObject({ lacks: 'publication' })
  expect(await made()).toMatchObject([{ status: 'DRAFT' }])
})

test('a 504 after the listing was stored is found out by reading; a refused publication leaves a draft', async () => {
  const { control, publish, made, writes } = await newListing()
  await control({
    failAfterWrite: { path: '/merchant/listings', status: 504 },
    fail: { path: '/merchant/listings/*', method: 'PATCH', status: 422 },
  })
  expect(await publish()).toMatchObject({ lacks: 'publication' })
  expect(await made()).toMatchObject([{ status: 'DRAFT' }])
  expect(writes('/merchant/listings')).toHaveLength(1)
})

test('a refused listing that is corrected offers the same catalogue product, with the same picture', async () => {
  const { control, publish, made, products, writes } = await newListing()
  await control({ fail: { path: '/merchant/listings', method: 'POST', status: 422 } })
  await expect(publish()).rejects.toMatchObject({ statusCode: 422 })
  await publish({ price: '1700' })
  expect(await made()).toMatchObject([{ unitPrice: 1700 }])
  expect([writes('/files').length, (await products()).length]).toEqual([1, 1])
})

test('a part on the third level of the catalogue has its category in the list', () => {
  const node = (id: string, ...children: object[]) => ({ id, nameAr: id, children })
  const tree = [node('محرك', node('تبريد', node('مضخة')))].map(CatalogCategory.fromMap)
  expect(categoryChoices(tree).map(one => one.name)).toEqual(['محرك', 'محرك / تبريد', 'محرك / تبريد / مضخة'])
})

test('a product of the catalogue is offered as it is, also without a category; its cars that cannot be saved leave a draft', async () => {
  const { repository, control, publish, writes, made } = await newListing()
  const { filled } = await quickFill('04465-0k340', code => repository.lookupProductByCode(code))
  const offer = { ...filled, title: 'مضخة جديدة', categoryId: '' }
  await publish(offer)
  expect(await made()).toMatchObject([{ productId: filled.existingProductId, partNumber: '04465-0K340' }])
  expect([...writes('/files'), ...writes('/catalog/products')]).toEqual([])

  await control({ fail: { path: '/catalog/merchant/*', status: 422 } })
  expect(await publish({ ...offer, carsAreFixed: false })).toMatchObject({ lacks: 'cars', id: expect.any(String) })
  expect((await made())[0]).toMatchObject({ status: 'DRAFT' })
})

test('an older listing of the same catalogue product is not taken for one that never arrived', async () => {
  const { repository, publish, made, control } = await newListing()
  const { filled } = await quickFill('04465-0k340', code => repository.lookupProductByCode(code))
  const offer = { ...filled, title: 'مضخة جديدة' }
  await publish(offer)
  await control({ fail: { path: '/merchant/listings', method: 'POST', status: 504 } })
  await expect(publish({ madeProduct: null })).rejects.toMatchObject({ unknownOutcome: true })
  await publish({ price: '1700' })
  expect(await made()).toMatchObject([{ unitPrice: 1700 }, { unitPrice: 1500 }])
})

test('an offer of a catalogue product that came meanwhile is named to the person, unless it is the same', async () => {
  const { repository, publish, control, call, branch } = await newListing()
  const { filled } = await quickFill('04465-0k340', code => repository.lookupProductByCode(code))
  const offer = { ...filled, title: 'مضخة جديدة', description: '' }
  const lost = { path: '/merchant/listings', method: 'POST', status: 504 }
  await control({ failAfterWrite: lost })
  expect((await publish(offer)).message).toContain('تم تأكيد النتيجة')
  await control({ fail: lost })
  await expect(publish({ ...offer, price: '1700' })).rejects.toMatchObject({ unknownOutcome: true })
  const byColleague = { productId: filled.existingProductId, branchId: branch.id, title: 'تيل', unitPrice: 900 }
  await call('POST', '/merchant/listings', byColleague)
  await expect(publish({}, { onlyLooks: true })).rejects.toMatchObject({ isCertain: false, stands: 'تيل (900)' })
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

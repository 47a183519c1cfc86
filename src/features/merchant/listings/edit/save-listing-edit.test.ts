import { expect, test } from 'vitest'
import type { ListingValues } from '../form/listing-values'
import { inStore, newPicture } from '../store.fixture'
import { saveListingEdit } from './save-listing-edit'

const path = '/merchant/listings/101'

async function editing(id = '101') {
  const store = await inStore()
  return {
    ...store,
    save: (changes: Partial<ListingValues>) =>
      store.api.once(() => saveListingEdit(store.repository, id, changes, store.branches, () => {})),
    stored: () => store.repository.getMerchantListingDetails(id),
  }
}

test('an edit changes what was edited and nothing else, whatever happened meanwhile', async () => {
  const { save, stored, call } = await editing()
  await stored()
  await call('PATCH', path, { availableQuantity: 20, unitPrice: 19000, description: 'سطر\nوسطر' })
  await save({ title: 'اسم جديد' })
  await save({ warrantyDays: '', salePrice: '0' })
  expect(await stored()).toMatchObject({
    title: 'اسم جديد',
    warrantyDays: null,
    salePrice: null,
    availableQuantity: 20,
    unitPrice: 19000,
    storedDescription: 'سطر\nوسطر',
  })
})

test("a save that reaches the server at its second try leaves a colleague's price and the sold stock alone", async () => {
  const { repository, branches, api, stored, call, control } = await editing()
  await control({ fail: { path, method: 'PATCH', status: 504 } })
  await api.once(() => saveListingEdit(repository, '101', { title: 'اسم جديد' }, branches, () => {}), {
    waitOut: async () => {
      await call('PATCH', path, { availableQuantity: 20, unitPrice: 19000 })
      return 'waited'
    },
  })
  expect(await stored()).toMatchObject({ title: 'اسم جديد', availableQuantity: 20, unitPrice: 19000 })
})

test.each([{ description: 'آخر' }, { warrantyDays: '7' }, { condition: 'USED' }, { supportsPickup: false }])(
  '%j that was not stored is not called saved',
  async changes => {
    const { save, control } = await editing()
    await control({ fail: { path, method: 'PATCH', status: 503 } })
    await expect(save(changes)).rejects.toMatchObject({ statusCode: 503 })
  },
)

test('writes whose answers are lost are read back, not repeated', async () => {
  const { save, control, writes, stored } = await editing()
  const media = `/catalog/products/${(await stored()).productId}/media`
  await control({ failAfterWrite: { path } })
  await control({ failAfterWrite: { path: media } })
  expect((await save({ quantity: '50', picture: newPicture() })).message).toContain('أضيفت صورتك')
  expect([writes(path).length, writes(media).length]).toEqual([1, 1])
})

test('cars or a picture that fail are named, and the fields stay saved', async () => {
  const { save, control, stored } = await editing()
  await control({ fail: { path: '/catalog/merchant/*', status: 503 } })
  expect(await save({ price: '20000', cars: [] })).toMatchObject({ lacksCars: true, lacksPicture: false })
  await save({ cars: [] })
  await control({ fail: { path: '/catalog/products/*', status: 400, times: 2 } })
  expect(await save({ picture: newPicture() })).toMatchObject({ lacksPicture: true })
  expect(await stored()).toMatchObject({ unitPrice: 20000, compatibilityText: null })
})

test.each([
  { seller: 'alone', id: '174', replaces: true },
  { seller: 'one of several', id: '101', replaces: false },
  { seller: 'not on sale, so that nobody can tell', id: '107', replaces: false },
])('a new picture of a product whose seller is $seller', async ({ id, replaces }) => {
  const { save, stored } = await editing(id)
  const before = (await stored()).imageUrls
  const { message } = await save({ picture: newPicture() })
  const { imageUrls } = await stored()
  expect(imageUrls.slice(0, -1)).toEqual(replaces ? [] : before)
  expect(message).toContain(replaces ? 'وتحديث صورة المنتج' : 'أضيفت صورتك')
})

test("the cars that a store names stay off its competitor's listing of the same product", async () => {
  const { save, stored, call } = await editing()
  const { items } = (await call('GET', '/listings/compare/101')).data
  const competitor = items.find((one: { organizationId: number }) => one.organizationId !== 11)
  await save({ cars: [] })
  expect((await stored()).compatibilityText).toBeNull()
  const { data } = await call('GET', `/listings/${competitor.id}`)
  expect(data.product.compatibilities).toEqual(competitor.compatibilities)
  expect(competitor.compatibilities).not.toEqual([])
})

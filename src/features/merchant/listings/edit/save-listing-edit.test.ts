import { expect, test } from 'vitest'
import type { ListingValues } from '../form/listing-values'
import { inStore, newPicture } from '../store.fixture'
import { saveListingEdit } from './save-listing-edit'

const path = '/merchant/listings/101'

async function editing() {
  const store = await inStore()
  return {
    ...store,
    save: (changes: Partial<ListingValues>) =>
      store.api.once(() => saveListingEdit(store.repository, '101', changes, store.branches)),
    stored: () => store.repository.getMerchantListingDetails('101'),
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
  expect((await save({ quantity: '50', picture: newPicture() })).message).toContain('وتحديث صورة المنتج')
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

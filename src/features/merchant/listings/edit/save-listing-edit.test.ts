import { expect, test } from 'vitest'
import type { CompatibilityDraft } from '@/data/merchant/listings/compatibility-draft'
import type { ListingValues } from '../form/listing-values'
import { inStore, newPicture } from '../store.fixture'
import { saveListingEdit } from './save-listing-edit'

const path = '/merchant/listings/101'

async function editing(id = '101') {
  const store = await inStore()
  const { availableQuantity: stock } = await store.repository.getMerchantListingDetails(id)
  const counted = { countedFrom: String(stock) }
  return {
    ...store,
    stock,
    save: (changes: Partial<ListingValues>) =>
      store.api.once(() =>
        saveListingEdit(store.repository, id, { ...counted, ...changes }, store.branches, noted =>
          Object.assign(counted, noted),
        ),
      ),
    stored: () => store.repository.getMerchantListingDetails(id),
    removals: async () =>
      (await store.repository.getMerchantListingCompatibilities(id)).map(car => ({ from: car, to: null })),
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

test('a typed stock does not bring back what was issued since the form opened', async () => {
  const { save, stored, call, stock } = await editing()
  await call('PATCH', path, { availableQuantity: stock - 2 })
  const quantity = String(stock + 1)
  await expect(save({ quantity })).rejects.toThrow('تغيّرت الكمية')
  await save({ quantity })
  expect(await stored()).toMatchObject({ availableQuantity: Number(quantity) })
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
  const { save, control, stored, removals } = await editing()
  const carEdits = await removals()
  await control({ fail: { path: '/catalog/merchant/*', status: 503 } })
  expect(await save({ price: '20000', carEdits })).toEqual({ message: expect.any(String), lacksCars: true })
  await save({ carEdits })
  await control({ fail: { path: '/catalog/products/*', status: 400, times: 2 } })
  expect(await save({ picture: newPicture() })).toMatchObject({ picture: { fileId: expect.any(String) } })
  expect(await stored()).toMatchObject({ unitPrice: 20000, compatibilityText: null })
})

test('own cars join the list as it is now, and a try that arrived is not made twice', async () => {
  const { save, repository, call, removals, control } = await editing()
  const path = '/catalog/merchant/listings/101/compatibilities'
  const years = async () => (await repository.getMerchantListingCompatibilities('101')).map(car => car.yearFrom)
  const [first] = await removals()
  const car = { ...first?.from, yearTo: null, engineCode: '' } as CompatibilityDraft
  const toBody = (yearFrom: number) => ({ makeId: Number(car.makeId), modelId: Number(car.modelId), yearFrom })
  await call('POST', `${path}/replace`, { items: [2001, 2002].map(toBody) })

  const carEdits = [
    { from: { ...car, yearFrom: 2001 }, to: null },
    { from: { ...car, yearFrom: 2002 }, to: { ...car, yearFrom: 2012 } },
    { from: null, to: { ...car, yearFrom: 2003 } },
  ]
  await call('POST', `${path}/replace`, { items: [2001, 2002, 2004].map(toBody) })
  await control({ fail: { path: '/catalog/merchant/*', method: 'POST', status: 422 } })
  expect(await save({ carEdits })).toMatchObject({ lacksCars: true })
  await save({ carEdits })
  expect(await years()).toEqual([2012, 2004, 2003])
  await save({ carEdits })
  expect(await years()).toEqual([2012, 2004, 2003])
})

test('a car with two engines that did not arrive with a new product arrives whole', async () => {
  const { save, repository, removals } = await editing()
  const removed = await removals()
  const car = { ...removed[0]?.from, yearFrom: 2005, yearTo: null } as CompatibilityDraft
  const engines = ['1GD', '2GD'].map(engineCode => ({ from: null, to: { ...car, engineCode } }))
  await save({ carEdits: [...removed, ...engines] })
  const cars = await repository.getMerchantListingCompatibilities('101')
  expect(cars.map(one => one.engineCode)).toEqual(['1GD', '2GD'])
})

test("the cars that a store names stay off its competitor's listing of the same product", async () => {
  const { save, stored, call, removals } = await editing()
  const { items } = (await call('GET', '/listings/compare/101')).data
  const competitor = items.find((one: { organizationId: number }) => one.organizationId !== 11)
  await save({ carEdits: await removals() })
  expect((await stored()).compatibilityText).toBeNull()
  const { data } = await call('GET', `/listings/${competitor.id}`)
  expect(data.product.compatibilities).toEqual(competitor.compatibilities)
  expect(competitor.compatibilities).not.toEqual([])
})

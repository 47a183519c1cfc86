import { expect, test } from 'vitest'
import { signedInAs } from '@/data/sandbox.fixture'
import { AdminVehicleCatalogRepository } from './admin-vehicle-catalog-repository'
import { AdminVehicleCatalogSnapshot, hiddenWith } from './catalog-node'
import { nodeChecks, nodeForm, saveNode } from './node-form'

test('nodes without a positive id are dropped, the others read in either spelling', () => {
  const makes = [{ id: '12', is_active: 'ACTIVE', year_from: '2015' }, { id: 7.9, isActive: 'yes' }, { id: 0 }, 'x', {}]
  expect(AdminVehicleCatalogSnapshot.fromJson({ makes, models: 'none' })).toMatchObject({
    makes: [
      { id: 12, isActive: true, yearFrom: 2015 },
      { id: 7, isActive: false },
    ],
    models: [],
  })
})

test.each([
  ['1950', '', true],
  ['2100', '2100', true],
  ['٢٠١٥', '٢٠٢٠', true],
  ['', '', false],
  ['1949', '', false],
  ['2015', '2014', false],
  ['2015', '2101', false],
  ['2015', 'الآن', false],
])('years from "%s" to "%s"', (yearFrom, yearTo, isValid) => {
  const checks = nodeChecks('variants')
  expect(!checks.yearFrom(yearFrom) && !checks.yearTo(yearTo, { ...nodeForm(), yearFrom })).toBe(isValid)
})

test('an edit of a variant keeps a gearbox that the form does not know, and clears what was emptied', async () => {
  const { api, call } = await signedInAs('admin')
  const repository = new AdminVehicleCatalogRepository(api)
  const newest = async () => (await repository.getCatalog()).variants.at(-1)
  const modelId = (await repository.getCatalog()).models[0]?.id
  const typed = { nameAr: 'GR', nameEn: 'Sport', yearFrom: '٢٠٢٥', yearTo: '2026', engineCode: 'v35a' }
  await saveNode(repository, 'variants', { ...nodeForm(undefined, modelId), ...typed, transmissionType: 'DCT' })
  const added = await newest()
  expect(added).toMatchObject({ parentId: modelId, yearFrom: 2025, engineCode: 'V35A', transmissionType: 'DCT' })

  await saveNode(repository, 'variants', { ...nodeForm(added), nameEn: '', yearTo: '' }, added)
  expect(await newest()).toEqual({ ...added, nameEn: '', yearTo: null })
  expect((await call('GET', '/vehicles/years?modelId=1')).data).toContain(2025)
})

test('a make loses an emptied English name, and customers are not offered a disabled one', async () => {
  const { api, call } = await signedInAs('admin')
  const repository = new AdminVehicleCatalogRepository(api)
  const [make] = (await repository.getCatalog()).makes
  await saveNode(repository, 'makes', { ...nodeForm(make), nameEn: ' ' }, make)
  const before = await repository.getCatalog()
  const offered = async () => (await call('GET', '/vehicles/models?makeId=1')).data as unknown[]
  expect(hiddenWith(before, 'makes', make?.id ?? 0)).toMatch(`الموديلات ${(await offered()).length}، الفئات `)
  expect(hiddenWith(before, 'variants', before.variants[0]?.id ?? 0)).toBe('')
  await repository.setActive(make?.id ?? 0, false)
  expect(await offered()).toEqual([])
  expect((await repository.getCatalog()).makes[0]).toEqual({ ...make, nameEn: '', isActive: false })
  expect(JSON.stringify((await call('GET', '/vehicles/makes')).data)).not.toContain(make?.nameAr)
})

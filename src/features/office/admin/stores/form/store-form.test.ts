import { expect, test } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import { AdminStore } from '@/data/admin/stores/admin-store'
import { AdminStoresRepository } from '@/data/admin/stores/admin-stores-repository'
import { type StoreRow, storeRows } from '@/data/admin/stores/store-row'
import { signedInAs } from '@/data/sandbox.fixture'
import { withPlace } from '@/shell/places/place'
import {
  branchFormOf,
  branchPayload,
  editedStorePayload,
  newStorePayload,
  type StoreForm,
  storeFormOf,
} from './store-form'

const edited = (store: StoreRow, changes: Partial<StoreForm> = {}) =>
  JSON.parse(JSON.stringify(editedStorePayload({ ...storeFormOf(store), ...changes }, changes, store)))

const rowOf = (raw: JsonMap) => storeRows([AdminStore.fromMap(raw)])[0] as StoreRow

async function office() {
  const { api, control } = await signedInAs('admin')
  const repository = new AdminStoresRepository(api)
  const loseReply = (path: string) => control({ failAfterWrite: { path, method: 'POST', status: 504 } })
  const stores = storeRows(await repository.stores())
  return { repository, loseReply, stores, first: stores[0] as StoreRow }
}

test('every store that is saved untouched stays as it was', async () => {
  const { repository, stores } = await office()
  for (const store of stores.filter(one => one.branches.length))
    expect((await repository.updateStore(store.id, edited(store))).raw).toEqual(store.raw)
})

test('an edit sends what was changed, for the head branch too, and clears what fell away', () => {
  const store = rowOf({
    ...{ id: 7, name: 'الأمل', primaryPhone: '770123456', stateId: 1, cityId: 3, districtId: 12 },
    branches: [{ branchName: 'آخر' }, { branchName: 'حدة', cityId: 3, districtId: 12, areaId: 5, isHeadOffice: true }],
  })
  expect(edited(store, { name: 'الأمل ' })).toEqual({ displayName: 'الأمل', businessName: 'الأمل' })
  expect(edited(store, { phone: '٧٧١' })).toEqual({ primaryPhone: '771', branch: { phone: '771' } })
  expect(edited(store, { phone: '' })).toEqual({ primaryPhone: null, branch: { phone: null } })
  const site = { cityId: 3, districtId: 13, areaId: null }
  expect(edited(store, { place: withPlace(storeFormOf(store).place, 'district', 13) })).toMatchObject({
    ...site,
    branch: site,
  })
})

test('a position off the globe is no position', () =>
  expect(storeFormOf(rowOf({ branches: [{ latitude: 95, longitude: 44 }] })).position).toBeNull())

test('a store whose answer was lost is one, which takes a branch and can be deleted; one that has traded cannot', async () => {
  const { repository, loseReply, stores, first } = await office()
  const values = { ...storeFormOf(first), name: ' قطع الدبعي ', legalName: '', status: 'ACTIVE' }
  await loseReply('/admin/stores')
  const made = await repository.createStore(newStorePayload({ ...values, phone: '' }))
  expect(made).toMatchObject({
    status: 'APPROVED',
    phone: '',
    branches: [{ phone: '' }],
    raw: { legalName: 'قطع الدبعي' },
  })

  const branch = { ...branchFormOf(rowOf(made.raw)), place: values.place, position: values.position }
  await repository.createStoreBranch(made.id, branchPayload(branch))
  expect((await repository.stores()).slice(stores.length)).toMatchObject([
    {
      branches: [
        { name: 'الفرع الرئيسي', isHeadOffice: true },
        { name: 'فرع جديد', isHeadOffice: false },
      ],
    },
  ])

  await repository.deleteStore(made.id)
  await expect(repository.deleteStore(first.id)).rejects.toMatchObject({ statusCode: 409 })
  expect(await repository.stores()).toHaveLength(stores.length)
})

test('a branch whose answer was lost is made once', async () => {
  const { repository, loseReply, first } = await office()
  const { place, position } = storeFormOf(first)
  await loseReply('/admin/stores/*/branches')
  await repository.createStoreBranch(
    first.id,
    branchPayload({ ...branchFormOf(first), name: 'شميلة', place, position }),
  )
  const [store] = await repository.stores()
  expect(store?.branches.map(({ name }) => name)).toEqual([...first.branches.map(({ name }) => name), 'شميلة'])
})

test('finance reads the stores and may not change them', async () => {
  const repository = new AdminStoresRepository((await signedInAs('finance')).api)
  await expect(repository.updateStoreStatus('org-11', 'SUSPENDED')).rejects.toMatchObject({ statusCode: 403 })
})

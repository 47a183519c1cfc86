import { expect, test } from 'vitest'
import type { JsonMap } from '@/core/read/read'
import { AdminStore } from '@/data/admin/stores/admin-store'
import { AdminStoresRepository } from '@/data/admin/stores/admin-stores-repository'
import { type StoreRow, storeRows } from '@/data/admin/stores/store-row'
import { signedInAs } from '@/data/sandbox.fixture'
import { withPlace } from '@/shell/places/place'
import {
  branchCreator,
  branchFormOf,
  branchPayload,
  type StoreForm,
  storeCreator,
  storeFormOf,
  storePayload,
} from './store-form'

const edited = (store: StoreRow, changes: Partial<StoreForm> = {}) =>
  storePayload({ ...storeFormOf(store), ...changes }, { store, changes })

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

test('an edit changes of the head branch only what was changed, and clears what fell away', () => {
  const head = { branchName: 'حدة', cityId: 3, districtId: 12, areaId: 5, phone: '01200', supportsDelivery: false }
  const store = rowOf({
    ...{ id: 7, name: 'الأمل', primaryPhone: '770123456', stateId: 1, cityId: 3, districtId: 12 },
    branches: [{ branchName: 'آخر' }, { ...head, isHeadOffice: true }],
  })
  expect(edited(store, { name: 'الأمل الجديد' }).branch).toMatchObject(head)
  expect(edited(store, { phone: '٧٧١' })).toMatchObject({ primaryPhone: '771', branch: { phone: '771' } })
  expect(edited(store, { phone: '', place: withPlace(storeFormOf(store).place, 'district', 13) })).toMatchObject({
    primaryPhone: null,
    areaId: null,
    branch: { districtId: 13, areaId: null },
  })
})

test('a position off the globe is no position', () =>
  expect(storeFormOf(rowOf({ branches: [{ latitude: 95, longitude: 44 }] })).position).toBeNull())

test('one form makes one store, which takes a branch and can be deleted; one that has traded cannot', async () => {
  const { repository, loseReply, stores, first } = await office()
  const values = { ...storeFormOf(first), name: ' قطع الدبعي ', legalName: '', status: 'ACTIVE' }
  const create = storeCreator(repository)
  await loseReply('/admin/stores')
  await expect(create(storePayload({ ...values, name: 'الدبعي' }))).rejects.toMatchObject({ statusCode: 504 })
  const made = await create(storePayload({ ...values, phone: '' }))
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

test('a branch that is corrected after a lost reply is made once, with the corrected values', async () => {
  const { repository, loseReply, first } = await office()
  const { place, position } = storeFormOf(first)
  const values = { ...branchFormOf(first), place, position }
  const create = branchCreator(repository, first)
  await loseReply('/admin/stores/*/branches')
  await expect(create(branchPayload({ ...values, address: 'خطأ', isHeadOffice: true }))).rejects.toThrow()
  await create(branchPayload({ ...values, name: 'فرع شميلة' }))

  const [store] = await repository.stores()
  expect(store?.branches).toMatchObject([
    ...first.branches.map(({ name, isHeadOffice }) => ({ name, isHeadOffice })),
    { name: 'فرع شميلة', address: '', isHeadOffice: false },
  ])
})

test('finance reads the stores and may not change them', async () => {
  const repository = new AdminStoresRepository((await signedInAs('finance')).api)
  await expect(repository.updateStoreStatus('org-11', 'SUSPENDED')).rejects.toMatchObject({ statusCode: 403 })
})

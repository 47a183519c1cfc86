import type { JsonMap } from '@/core/read/read'
import { AdminStore } from '@/data/admin/stores/admin-store'
import { adminStoresQuery } from '@/data/admin/stores/admin-stores-queries'
import { queryClient } from '@/data/query/query-client'

// What the server has accepted shows at once, and stays when the reload after it fails.

const changeList = (change: (stores: AdminStore[]) => AdminStore[]) =>
  queryClient.setQueryData(adminStoresQuery().queryKey, stores => stores && change(stores))

const withChanges = (stores: AdminStore[], id: string, changes: JsonMap) =>
  stores.map(store => (store.id === id ? AdminStore.fromMap({ ...store.raw, ...changes }) : store))

export const showChangedStore = (id: string, changes: JsonMap) => changeList(stores => withChanges(stores, id, changes))

export const showWithoutStore = (id: string) => changeList(stores => stores.filter(store => store.id !== id))

/** A reply without the record leaves it to the reload. */
export function showSavedStore(saved: AdminStore) {
  if (!saved.id) return
  changeList(stores => {
    const known = stores.find(store => store.ids.includes(saved.id))
    return known ? withChanges(stores, known.id, saved.raw) : [...stores, saved]
  })
}

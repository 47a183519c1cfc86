import { firstText } from '@/core/read/read'
import { digitsOf, searchFor, searchTextOf } from '@/core/search/row-search'
import {
  activeStatuses,
  disabledStatuses,
  storeStatusLabels,
  storeSubscriptionLabels,
  storeTypeLabel,
  verificationLabels,
} from './store-labels'
import type { StoreRow } from './store-row'
import { storePhoneKeys } from './store-subscriptions'

export const noStoreFilters = {
  q: '',
  type: 'ALL',
  status: 'ALL',
  governorate: 'ALL',
  city: 'ALL',
  branch: 'ALL',
  verification: 'ALL',
  subscription: 'ALL',
}
export type StoreFilters = typeof noStoreFilters

function searchTextsOf(store: StoreRow) {
  const { status, verification, subscription, owner, branches } = store
  const phones = searchTextOf([
    ...storePhoneKeys.map(key => firstText(store.raw, key)),
    ...branches.map(branch => branch.phone),
  ])
  const words = searchTextOf([
    ...[store.title, store.id, store.type, storeTypeLabel(store.type), status, storeStatusLabels[status]],
    ...[verification.status, verificationLabels[verification.status]],
    ...[subscription.status, storeSubscriptionLabels[subscription.status], subscription.planName],
    ...[store.city, store.governorate, store.ownerName, owner?.name, owner?.email],
    ...branches.flatMap(one => [one.title, one.city, one.governorate, one.district, one.area, one.address]),
  ])
  return { id: digitsOf(store.id), phones, all: `${words}|${phones}` }
}

/** Built once for a row, not once for a letter. */
const searchTexts = new WeakMap<StoreRow, ReturnType<typeof searchTextsOf>>()

export function storeSearchTexts(store: StoreRow) {
  const texts = searchTexts.get(store) ?? searchTextsOf(store)
  searchTexts.set(store, texts)
  return texts
}

function storeSearch(query: string) {
  const matches = searchFor(query)
  const digits = digitsOf(query)
  const isNumber = !/\p{L}/u.test(query)
  return (store: StoreRow) => {
    if (!matches) return true
    const texts = storeSearchTexts(store)
    // A bare number is a phone or an identifier, never a part of a name.
    return matches(isNumber ? texts.phones : texts.all) || (digits !== '' && texts.id.includes(digits))
  }
}

const placesOf = (store: StoreRow) => [store, ...store.branches]

export function filteredStores(stores: readonly StoreRow[], filters: StoreFilters) {
  const isFound = storeSearch(filters.q)
  const allows = (name: keyof StoreFilters, ...values: string[]) =>
    filters[name] === 'ALL' || values.includes(filters[name])
  return stores.filter(
    store =>
      allows('type', store.type) &&
      allows('status', store.status) &&
      allows('verification', store.verification.status) &&
      allows('subscription', store.subscription.status) &&
      allows('city', ...placesOf(store).map(place => place.city)) &&
      allows('governorate', ...placesOf(store).map(place => place.governorate)) &&
      allows('branch', ...store.branches.map(branch => branch.title)) &&
      isFound(store),
  )
}

/** The figures and the filters' choices, always over all stores. */
export function storesSummary(stores: readonly StoreRow[]) {
  const count = (statuses: string[]) => stores.filter(store => statuses.includes(store.status)).length
  const distinct = (names: string[]) => [...new Set(names)].filter(Boolean).sort()
  const places = stores.flatMap(placesOf)
  return {
    total: stores.length,
    active: count(activeStatuses),
    inReview: count(['PENDING_REVIEW']),
    disabled: count(disabledStatuses),
    governorates: distinct(places.map(place => place.governorate)),
    cities: distinct(places.map(place => place.city)),
    branchNames: distinct(stores.flatMap(store => store.branches.map(branch => branch.title))),
  }
}
export type StoresSummary = ReturnType<typeof storesSummary>

import { firstMap, firstMaps, firstText, type JsonMap } from '@/core/read/read'
import { textAmong } from '@/core/read/records'
import { providerTypeOf } from '../stores/provider-type'

interface ProviderFacts {
  organizationId: string
  /** Empty where the choice is the store itself. */
  branchId: string
  storeName: string
  providerType: string
  governorate: string
  city: string
  district: string
  branchName: string
}

/** A store or workshop, or one of its branches: what a product is saved for, and what the lists are narrowed to. */
export type ProviderChoice = ReturnType<typeof choiceOf>

function choiceOf(facts: ProviderFacts, contacts: string[] = []) {
  const { organizationId, branchId, storeName, governorate, city, district, branchName } = facts
  const details = [providerTypeLabel(facts.providerType), governorate, city, district, branchName].filter(Boolean)
  return {
    ...facts,
    key: `${organizationId}::${branchId || branchName || 'MAIN'}`,
    details,
    dropdownLabel: `${storeName} • ${details.join(' / ')}`,
    searchFields: [storeName, organizationId, branchId, ...details, ...contacts],
    place: { governorate, city, district, branch: branchName, provider: organizationId, providerName: storeName },
  }
}

export const providerTypeLabel = (type: string) => ({ WORKSHOP: 'ورشة', MERCHANT: 'متجر' })[type] ?? 'مزود'

export const organizationOf = (record: JsonMap) =>
  firstMap(record, 'organization', 'org', 'store', 'merchant', 'provider', 'seller', 'workshop')

export const productStoreName = (product: JsonMap) =>
  firstText(product, 'organizationName', 'storeName', 'merchantName', 'providerName') ||
  storeNameOf(organizationOf(product)) ||
  'مزود غير محدد'

export const productProviderType = (product: JsonMap) => providerTypeOf(product, productStoreName(product))

const storeNameOf = (store: JsonMap) => firstText(store, 'displayName', 'name', 'legalName', 'storeName')
const storeIds = (store: JsonMap) => ['publicId', 'id', 'organizationId'].map(key => firstText(store, key))
const branchIdKeys = ['branchId', 'organizationBranchId', 'storeBranchId']
const branchNameKeys = ['displayName', 'name', 'branchName', 'title']

/** Every identifier by which a product or an order names its provider. Its own "id" is not one of them. */
export const organizationIdsOf = (record: JsonMap) =>
  [
    ...['organizationPublicId', 'organizationId', 'storeId', 'merchantId', 'providerId'].map(key =>
      firstText(record, key),
    ),
    ...storeIds(organizationOf(record)),
  ].filter(Boolean)

/** A place is a text, or a record with a name. */
const placeKeys = (...names: string[]) => names.flatMap(name => [name, `${name}Name`, `${name}.nameAr`, `${name}.name`])
const governorateKeys = placeKeys('governorate', 'province', 'state', 'region')
const cityKeys = placeKeys('city', 'town')
const districtKeys = placeKeys('district', 'directorate', 'area', 'zone')

const placeIn = (records: JsonMap[]) => ({
  governorate: textAmong(records, ...governorateKeys),
  city: textAmong(records, ...cityKeys),
  district: textAmong(records, ...districtKeys),
})

const withNested = (record: JsonMap, ...more: string[]) => [
  record,
  ...['address', 'location', 'geo', 'metadata', ...more].map(key => firstMap(record, key)),
]

const storeBranches = (store: JsonMap) =>
  ['branches', 'organizationBranches', 'locations', 'branchList']
    .map(key => firstMaps(store, key, `${key}.data`))
    .find(rows => rows.length) ?? []

/** A branch inherits what it lacks from its store, the name too. */
function choiceFromStore(store: JsonMap, branch: JsonMap = {}) {
  const organizationId = storeIds(store).find(Boolean)
  if (!organizationId) return []
  const records = [...withNested(branch), ...withNested(store, 'mainBranch', 'defaultBranch')]
  const facts = {
    organizationId,
    branchId: firstText(branch, 'publicId', 'id', ...branchIdKeys),
    branchName: textAmong(records, ...branchNameKeys) || firstText(store, 'branch'),
    storeName: storeNameOf(store) || organizationId,
    providerType: providerTypeOf(store, storeNameOf(store)),
    ...placeIn(records),
  }
  return [choiceOf(facts, [firstText(store, 'phone', 'phoneNumber', 'primaryPhone'), firstText(store, 'email')])]
}

export function providerChoiceFromProduct(product: JsonMap) {
  const [organizationId] = organizationIdsOf(product)
  if (!organizationId) return undefined
  return choiceOf({
    organizationId,
    branchId: firstText(product, ...branchIdKeys),
    branchName: firstText(product, 'branchName'),
    storeName: productStoreName(product),
    providerType: productProviderType(product),
    ...placeIn([product]),
  })
}

/** Each once, the first of a key winning, in the order of their labels. */
export function sortedChoices(choices: readonly (ProviderChoice | undefined)[]) {
  const byKey = new Map<string, ProviderChoice>()
  for (const choice of choices) if (choice && !byKey.has(choice.key)) byKey.set(choice.key, choice)
  return [...byKey.values()].sort((a, b) => +(a.dropdownLabel > b.dropdownLabel) - +(a.dropdownLabel < b.dropdownLabel))
}

const choicesAt = (store: JsonMap, branches: JsonMap[]) =>
  branches.length ? branches.flatMap(branch => choiceFromStore(store, branch)) : choiceFromStore(store)

export const providerChoices = (stores: readonly JsonMap[]) =>
  sortedChoices(stores.flatMap(store => choicesAt(store, storeBranches(store))))

/** The branch that a product or an order names, as the list of stores knows it; without one, its store. */
function listedChoices(record: JsonMap, stores: readonly JsonMap[]) {
  const [organizationId] = organizationIdsOf(record)
  const store = organizationId && stores.find(one => storeIds(one).includes(organizationId))
  if (!store) return []
  const named = [record, organizationOf(record)]
  const [id, name] = [textAmong(named, ...branchIdKeys), textAmong(named, 'branchName', 'branch')]
  const isNamed = (branch: JsonMap) =>
    (id && id === firstText(branch, ...branchIdKeys, 'publicId', 'id')) ||
    (name && name === firstText(branch, 'branchName', ...branchNameKeys, 'branch'))
  return choicesAt(store, storeBranches(store).filter(isNamed))
}

export const providerChoicesForProduct = (product: JsonMap, stores: readonly JsonMap[]) =>
  [providerChoiceFromProduct(product), ...listedChoices(product, stores)].filter(choice => !!choice)

export const providerChoicesForOrder = (order: JsonMap, stores: readonly JsonMap[]) => [
  ...choiceFromStore(organizationOf(order)),
  ...listedChoices(order, stores),
]

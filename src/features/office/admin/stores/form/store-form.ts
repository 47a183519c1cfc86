import { nothingLeft } from '@/core/http/body'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { firstNumber, firstRead, firstText, type JsonMap, wholePart } from '@/core/read/read'
import type { AdminBranch, AdminStore } from '@/data/admin/stores/admin-store'
import type { StoreRow } from '@/data/admin/stores/store-row'
import { orEmptied } from '@/data/edits'
import { noPlace, type Place, withPlace } from '@/shell/places/place'

/** Where a store or a branch stands: in the official lists, and on the map. */
export interface Site {
  place: Place
  position: { latitude: number; longitude: number } | null
  address: string
  mapUrl: string
}

const idIn = (raw: JsonMap, ...levels: string[]) =>
  firstRead(
    raw,
    levels.flatMap(level => [`${level}Id`, level, `${level}.id`, `${level}.publicId`]),
    wholePart,
  )

const placeOf = ({ raw, governorate, city, district, area }: AdminStore | AdminBranch): Place => ({
  stateId: idIn(raw, 'state', 'governorate'),
  cityId: idIn(raw, 'city'),
  districtId: idIn(raw, 'district'),
  areaId: idIn(raw, 'area'),
  stateName: governorate,
  cityName: city,
  districtName: district,
  areaName: area,
})

const headBranchOf = (store?: StoreRow) => store?.branches.find(branch => branch.isHeadOffice) ?? store?.branches[0]

/** The row's own place. What it does not name, its quarter most often, is its head branch's. */
function storePlace(store: StoreRow) {
  const own = placeOf(store)
  const head = headBranchOf(store)
  if (!head) return own
  const ofHead = placeOf(head)
  if (own.cityId === null && !own.cityName) return ofHead
  const sharesDistrict =
    own.districtId === null ? own.districtName === head.district : own.districtId === ofHead.districtId
  const hasArea = own.areaId !== null || own.areaName
  return sharesDistrict && !hasArea ? withPlace(own, 'area', ofHead.areaId, ofHead.areaName) : own
}

function positionIn(raw: JsonMap) {
  const latitude = firstNumber(raw, 'latitude', 'lat')
  const longitude = firstNumber(raw, 'longitude', 'lng', 'lon')
  if (latitude === null || longitude === null) return null
  return Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180 ? { latitude, longitude } : null
}

export function storeFormOf(store?: StoreRow) {
  const head = headBranchOf(store)
  return {
    type: store?.type ?? 'MERCHANT',
    ownerId: store?.owner?.id ?? '',
    name: store?.name ?? '',
    legalName: firstText(store?.raw ?? {}, 'legalName'),
    phone: store?.phone ?? '',
    status: store?.status ?? 'ACTIVE',
    place: store ? storePlace(store) : noPlace,
    position: positionIn(head?.raw ?? {}),
    address: head?.address ?? '',
    mapUrl: firstText(head?.raw ?? {}, 'mapUrl'),
  }
}
export type StoreForm = ReturnType<typeof storeFormOf>

export const branchFormOf = (store: StoreRow) => ({
  name: 'فرع جديد',
  phone: '',
  place: withPlace(storePlace(store), 'district', null),
  position: null as Site['position'],
  address: '',
  mapUrl: '',
  isHeadOffice: !store.branches.length,
  supportsPickup: true,
  supportsDelivery: false,
})
export type BranchForm = ReturnType<typeof branchFormOf>

const ifFilled = (text = '') => text.trim() || undefined

const placeIds = ({ cityId, districtId, areaId }: Place) => ({ cityId, districtId, areaId: areaId ?? undefined })

const placeNames = (place: Place) => ({
  governorateName: place.stateName ?? '',
  cityName: place.cityName ?? '',
  districtName: place.districtName ?? '',
  areaName: place.areaId === null ? undefined : ifFilled(place.areaName),
})

const pointOf = ({ address, position, mapUrl }: Omit<Site, 'place'>) => ({
  addressLine1: ifFilled(address),
  ...position,
  mapUrl: ifFilled(mapUrl),
})

/** With the head office that every store begins with. */
export function newStorePayload(values: StoreForm) {
  const { type, ownerId, name, legalName, phone, status, place, ...point } = values
  const { position, address, mapUrl, ...rest } = point
  const displayName = name.trim()
  const primaryPhone = ifFilled(normalizeDigits(phone))
  const site = { ...placeIds(place), ...pointOf({ position, address, mapUrl }) }
  return {
    ...nothingLeft(rest),
    organizationType: type,
    accountType: type,
    displayName,
    businessName: displayName,
    legalName: ifFilled(legalName) ?? displayName,
    primaryPhone,
    ownerUserId: ownerId,
    status,
    stateId: place.stateId,
    ...placeNames(place),
    ...site,
    branch: {
      branchName: 'الفرع الرئيسي',
      ...site,
      phone: primaryPhone,
      supportsPickup: true,
      supportsDelivery: true,
    },
  }
}

/** Only what was changed. A new place, position or phone is its head branch's as well. */
export function editedStorePayload(values: StoreForm, changes: Partial<StoreForm>, store: StoreRow) {
  const { type, name, legalName, ownerId, status, place, phone: typed, ...point } = changes
  const { position, address, mapUrl, ...rest } = point
  const phone = orEmptied(typed && normalizeDigits(typed))
  const site = {
    ...(place && { cityId: place.cityId, districtId: place.districtId, areaId: place.areaId }),
    ...position,
    addressLine1: orEmptied(address),
    mapUrl: orEmptied(mapUrl),
  }
  const branch = { ...site, phone }
  const concernsBranch = Object.values(branch).some(value => value !== undefined)
  return {
    ...nothingLeft(rest),
    organizationType: type,
    accountType: type,
    displayName: name?.trim(),
    businessName: name?.trim(),
    legalName: legalName === undefined ? undefined : legalName.trim() || values.name.trim(),
    primaryPhone: phone,
    ownerUserId: ifFilled(ownerId),
    status,
    ...(place && { stateId: place.stateId, ...placeNames(place) }),
    ...site,
    branch: headBranchOf(store) ? (concernsBranch ? branch : undefined) : newStorePayload(values).branch,
  }
}

export function branchPayload(values: BranchForm) {
  const { name, phone, place, position, address, mapUrl, isHeadOffice, supportsPickup, supportsDelivery, ...rest } =
    values
  return {
    ...nothingLeft(rest),
    branchName: name.trim(),
    ...placeIds(place),
    ...placeNames(place),
    ...pointOf({ position, address, mapUrl }),
    phone: ifFilled(normalizeDigits(phone)),
    isHeadOffice,
    supportsPickup,
    supportsDelivery,
  }
}

import { normalizeDigits } from '@/core/phone/yemen-phone'
import { firstNumber, firstRead, firstText, firstTruth, type JsonMap, wholePart } from '@/core/read/read'
import { AdminBranch, type AdminStore } from '@/data/admin/stores/admin-store'
import type { AdminStoresRepository } from '@/data/admin/stores/admin-stores-repository'
import type { StoreRow } from '@/data/admin/stores/store-row'
import { createOnce } from '@/data/create-once'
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

const pointOf = ({ address, position, mapUrl }: Site) => ({
  addressLine1: ifFilled(address),
  ...position,
  mapUrl: ifFilled(mapUrl),
})

interface Edit {
  store: StoreRow
  /** The fields that the administrator has changed. */
  changes: Partial<StoreForm>
}

/** An edit leaves the head branch as it is, but for the place, position or phone that was changed in the form. */
export function storePayload(values: StoreForm, edit?: Edit) {
  const before = storeFormOf(edit?.store)
  const head = headBranchOf(edit?.store)
  const keeps = (field: keyof StoreForm) => edit !== undefined && !(field in edit.changes)
  const name = values.name.trim()
  // A missing key changes nothing, so what fell away goes out as null.
  const phone = ifFilled(normalizeDigits(values.phone)) ?? (before.phone ? null : undefined)
  const lostArea = values.place.areaId === null && !keeps('place') && (before.place.areaId ?? before.place.areaName)
  const place = { ...placeIds(values.place), ...(lostArea ? { areaId: null } : {}) }
  const headPlace = head && keeps('place') ? placeOf(head) : noPlace

  return {
    organizationType: values.type,
    accountType: values.type,
    displayName: name,
    businessName: name,
    legalName: ifFilled(values.legalName) ?? (keeps('legalName') ? undefined : name),
    primaryPhone: phone,
    ownerUserId: ifFilled(values.ownerId),
    status: values.status,
    stateId: values.place.stateId,
    ...place,
    ...placeNames(values.place),
    ...pointOf(values),
    branch: {
      branchName: head?.name || 'الفرع الرئيسي',
      ...(headPlace.cityId === null ? place : placeIds(headPlace)),
      ...pointOf(values),
      phone: head && keeps('phone') ? ifFilled(head.phone) : phone,
      supportsPickup: firstTruth(head?.raw ?? {}, 'supportsPickup') ?? true,
      supportsDelivery: firstTruth(head?.raw ?? {}, 'supportsDelivery') ?? true,
    },
  }
}

export const branchPayload = (values: BranchForm) => ({
  branchName: values.name.trim(),
  ...placeIds(values.place),
  ...placeNames(values.place),
  ...pointOf(values),
  phone: ifFilled(normalizeDigits(values.phone)),
  isHeadOffice: values.isHeadOffice,
  supportsPickup: values.supportsPickup,
  supportsDelivery: values.supportsDelivery,
})

export const storeCreator = (repository: AdminStoresRepository) =>
  createOnce({
    create: (data, key) => repository.createStore(data, key),
    correct: (saved, data) => repository.updateStore(saved.id, data),
  })

export const branchCreator = (repository: AdminStoresRepository, store: StoreRow) =>
  createOnce({
    create: (data, key) => repository.createStoreBranch(store.id, data, key),
    async correct(saved, data, earlier) {
      await repository.updateStoreBranch(store.id, saved.id, data)
      // A head office ends only by another branch becoming it.
      const formerHead = store.branches.find(branch => branch.isHeadOffice)
      if (formerHead && !data.isHeadOffice && earlier.some(sent => sent.isHeadOffice))
        await repository.updateStoreBranch(store.id, formerHead.id, { isHeadOffice: true })
      return AdminBranch.fromMap({ ...saved.raw, ...data })
    },
  })

import { firstCode, firstDate, firstMaps, firstText, firstTruth, type JsonMap } from '@/core/read/read'

const placeOf = (raw: JsonMap) => ({
  governorate: firstText(raw, 'governorateName', 'governorate', 'governorate.nameAr', 'stateName'),
  city: firstText(raw, 'cityName', 'city', 'city.nameAr'),
  district: firstText(raw, 'districtName', 'district', 'district.nameAr'),
})

export type AdminBranch = ReturnType<typeof readBranch>

function readBranch(raw: JsonMap) {
  return {
    id: firstText(raw, 'publicId', 'id'),
    name: firstText(raw, 'branchName', 'name'),
    phone: firstText(raw, 'phone'),
    ...placeOf(raw),
    isHeadOffice: firstTruth(raw, 'isHeadOffice') ?? false,
    raw,
  }
}

export const AdminBranch = { fromMap: readBranch }

/** A store, workshop or warehouse as the office sees it. */
export type AdminStore = ReturnType<typeof readStore>

function readStore(raw: JsonMap) {
  return {
    /** What requests name it by. */
    id: firstText(raw, 'publicId', 'id', 'organizationId'),
    /** Other records may know it by either. */
    ids: [firstText(raw, 'publicId'), firstText(raw, 'id')].filter(Boolean),
    name: firstText(raw, 'displayName', 'name', 'legalName'),
    type: firstCode(raw, 'organizationType', 'type'),
    status: firstCode(raw, 'status'),
    phone: firstText(raw, 'primaryPhone', 'phone'),
    ownerName: firstText(raw, 'owner.displayName', 'owner.name', 'ownerName'),
    ...placeOf(raw),
    branches: firstMaps(raw, 'branches').map(readBranch),
    createdAt: firstDate(raw, 'createdAt'),
    raw,
  }
}

export const AdminStore = { fromMap: readStore }

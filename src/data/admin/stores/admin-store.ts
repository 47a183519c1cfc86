import { firstCode, firstDate, firstMap, firstMaps, firstText, firstTruth, type JsonMap } from '@/core/read/read'

/** A place comes as a record, as a name beside its number, or as a bare text. */
const placeKeys = (...levels: string[]) => [
  ...levels.flatMap(level => [`${level}.nameAr`, `${level}.name`, `${level}.nameEn`]),
  ...levels.flatMap(level => [`${level}Name`, `${level}Ar`]),
  ...levels,
]

const keys = {
  governorate: placeKeys('governorate', 'state'),
  city: placeKeys('city'),
  district: placeKeys('district'),
  area: placeKeys('area'),
}

const placeOf = (raw: JsonMap) => ({
  governorate: firstText(raw, ...keys.governorate),
  city: firstText(raw, ...keys.city),
  district: firstText(raw, ...keys.district),
  area: firstText(raw, ...keys.area),
})

export type AdminBranch = ReturnType<typeof readBranch>

function readBranch(raw: JsonMap) {
  return {
    id: firstText(raw, 'publicId', 'id'),
    name: firstText(raw, 'branchName', 'displayName', 'name'),
    phone: firstText(raw, 'phone', 'primaryPhone'),
    address: firstText(raw, 'addressLine1', 'address_line_1', 'address'),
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
    /** The identifier for requests. */
    id: firstText(raw, 'publicId', 'id', 'organizationId'),
    /** Both identifiers: other records may hold either. */
    ids: [firstText(raw, 'publicId'), firstText(raw, 'id')].filter(Boolean),
    name: firstText(raw, 'displayName', 'businessName', 'legalName', 'name', 'organizationName'),
    type: firstCode(raw, 'organizationType', 'accountType', 'type'),
    status: firstCode(raw, 'status'),
    phone: firstText(raw, 'primaryPhone', 'phone'),
    ownerName: firstText(raw, 'owner.displayName', 'owner.name', 'ownerName'),
    ...placeOf(raw),
    branches: firstMaps(raw, 'branches', 'organizationBranches', 'locations').map(readBranch),
    createdAt: firstDate(raw, 'createdAt'),
    raw,
  }
}

export const AdminStore = { fromMap: readStore }

/** The owner of a store or workshop works only once its request has been approved, whatever its own status says. */
function missingApproval({ type, raw }: AdminStore) {
  if (type === 'WAREHOUSE') return ''
  const status =
    firstCode(firstMap(raw, 'latestVerification', 'verificationRequest'), 'status') ||
    firstCode(raw, 'verificationStatus', 'latestVerificationStatus')
  // A suspension is lifted with the store's own switch.
  if (['APPROVED', 'SUSPENDED'].includes(status)) return ''
  // The office cannot approve what it has refused: the owner applies anew.
  return ['', 'DRAFT', 'NONE', 'REJECTED', 'WITHDRAWN'].includes(status)
    ? 'طلب اعتماد يرسله مالكه من حسابه'
    : 'اعتماد طلبه'
}

/** What a store still lacks before customers can buy there; empty when it has all, or when a write answered without it. */
export function missingText(store: AdminStore) {
  const { id, name, type, branches, raw } = store
  if (!id) return ''
  const plan = firstMap(raw, 'activeSubscription', 'subscription', 'latestSubscription')
  const planStatus = firstCode(plan, 'status') || firstCode(raw, 'subscriptionStatus')
  const hasEnded = ['EXPIRED', 'CANCELLED', 'REJECTED', 'NONE'].includes(planStatus)
  const hasPlan = type === 'WAREHOUSE' || (!hasEnded && (Object.keys(plan).length > 0 || planStatus !== ''))
  const missing = [!branches.length && 'الفرع الأول', !hasPlan && 'الاشتراك', missingApproval(store)].filter(Boolean)
  return missing.length ? `ما زال «${name}» يحتاج إلى: ${missing.join('، ')}.` : ''
}

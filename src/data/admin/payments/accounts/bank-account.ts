import { firstDate, firstMap, firstMaps, firstText, firstTruth, type JsonMap } from '@/core/read/read'
import { unknownProvider } from '@/data/finance/finance-record'
import { AdminStore } from '../../stores/admin-store'
import { noBranch } from '../payment-record'
import { accountTypeOfName, readStoredName } from './payment-providers'

const organizationIds =
  'organizationId orgId providerOrganizationId merchantOrganizationId workshopOrganizationId id uuid'.split(' ')
const publicIds = 'publicId organizationPublicId orgPublicId storePublicId merchantPublicId workshopPublicId'.split(' ')

export function ownerOf({ raw, name, type, governorate, city, district }: AdminStore) {
  return {
    raw,
    /** The identifier in finance records and in the filter. */
    organizationId: firstText(raw, ...organizationIds),
    /** The identifier in the paths of its accounts; an owner without one can have no accounts. */
    publicId: firstText(raw, ...publicIds),
    name: name || firstText(raw, 'organizationName', 'businessName', 'commercialName') || unknownProvider,
    providerType: type || firstText(raw, 'providerType'),
    governorate,
    city,
    district,
    branch: firstText(raw, 'branchName', 'branch', 'branch.name') || noBranch,
  }
}

/** A store, a workshop, a warehouse or the platform itself. */
export type AccountOwner = ReturnType<typeof ownerOf>

const ownerIn = (raw: JsonMap) => ownerOf(AdminStore.fromMap(raw))
const platform = ownerIn({ id: '__platform__', name: 'منصة برنتوفا', type: 'PLATFORM' })
const embeddedOwner = (raw: JsonMap) => firstMap(raw, 'organization', 'store', 'merchant', 'provider', 'workshop')

const isMarkedPlatform = (raw: JsonMap) =>
  /PLATFORM|SYSTEM/i.test(firstText(raw, 'scope', 'accountScope', 'ownerType', 'accountOwnerType')) ||
  firstTruth(raw, 'isPlatform', 'platform') === true

export function readAccount(raw: JsonMap, knownOwner: AccountOwner) {
  const isVisible = firstTruth(raw, 'visibleToCustomer', 'isCustomerVisible', 'isReceivingAccount')
  const hasOwner = knownOwner.organizationId || knownOwner.publicId || firstText(raw, 'merchantId', 'workshopId')
  const isPlatform = isMarkedPlatform(raw) || (isVisible === true && !hasOwner)
  const owner = isPlatform && !hasOwner ? platform : knownOwner
  const storedName = firstText(raw, 'bankName', 'bank', 'name')
  const named = readStoredName(storedName)
  const id = firstText(raw, 'id', 'uuid', 'bankAccountId', 'accountId')
  const number = firstText(raw, 'accountNumber', 'accountNo', 'number')
  return {
    raw,
    id,
    key: id || [owner.organizationId, number, storedName].join(':'),
    owner,
    isPlatform,
    storedName,
    providerName: named.providerName,
    /** Undefined for a name that the catalogue does not know. */
    provider: named.provider,
    type: named.provider?.type ?? accountTypeOfName(firstText(raw, 'accountType', 'providerType') || storedName),
    governorate: (!named.provider && firstText(raw, 'governorate')) || named.governorate,
    holder: firstText(raw, 'accountName', 'holderName', 'accountHolder', 'beneficiaryName'),
    number,
    iban: firstText(raw, 'iban', 'IBAN'),
    isPrimary: firstTruth(raw, 'isPrimary', 'isDefault', 'default') ?? false,
    isActive: firstTruth(raw, 'isActive', 'active') ?? true,
    isVisible: isVisible ?? isPlatform,
    branch: firstText(raw, 'branchName', 'branch', 'branch.name') || noBranch,
    createdAt: firstDate(raw, 'createdAt'),
    updatedAt: firstDate(raw, 'updatedAt'),
  }
}

export type BankAccount = ReturnType<typeof readAccount>

/**
 * One list out of the accounts inside the stores, the server's list of all, and the chosen store's own. Of an account
 * that comes more than once the last copy holds, at the place of the first.
 */
export function gatherAccounts(
  stores: readonly AccountOwner[],
  listed: readonly JsonMap[],
  chosen?: { store: AccountOwner; accounts: readonly JsonMap[] },
) {
  const byPublicId = new Map(stores.map(store => [store.publicId, store]))
  const byId = new Map(stores.map(store => [store.organizationId, store]))
  const ownerNamedIn = (raw: JsonMap) => {
    const named = ownerIn({ organizationId: firstText(raw, 'organizationId'), ...embeddedOwner(raw) })
    const { publicId, organizationId } = named
    return (publicId && byPublicId.get(publicId)) || (organizationId && byId.get(organizationId)) || named
  }
  const copies = [
    ...stores.flatMap(store => firstMaps(store.raw, 'bankAccounts').map(raw => readAccount(raw, store))),
    ...listed.map(raw => readAccount(raw, ownerNamedIn(raw))),
    ...(chosen?.accounts.map(raw => readAccount(raw, chosen.store)) ?? []),
  ]
  const accounts = [...new Map(copies.map(account => [account.key, account])).values()]
  return chosen ? accounts : accounts.sort((one, other) => one.owner.name.localeCompare(other.owner.name, 'ar'))
}

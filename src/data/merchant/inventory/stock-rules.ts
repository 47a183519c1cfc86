import { toCode } from '@/core/read/read'
import { serverNow } from '@/core/time/server-now'
import type { AuthState } from '@/data/auth/auth-state'
import { may } from '@/data/auth/rights/member-scope'
import { normalizeBranchId } from '@/data/auth/rights/user-rights'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import type { MerchantListingModel as Listing } from '../listings/merchant-listing'
import type { MerchantInventoryItem } from './inventory-models'
import { damageTypes } from './movement-labels'

export const lowStockLimit = 5
const expiryWarningDays = 30
const noBranch = 'غير مرتبط بفرع'

export const freeOf = (listing: Listing) => Math.max(0, listing.availableQuantity - listing.reservedQuantity)
export const forSaleOf = (listing: Listing) => (listing.isSellableNow ? freeOf(listing) : 0)
export const branchNameOf = (listing: Listing) => listing.branchName?.trim() || noBranch
export const codeOf = (listing: Listing) => listing.sku ?? listing.partNumber

export function stockStatus(listing: Listing) {
  const free = freeOf(listing)
  if (!free) return { label: 'نافد', tone: 'error' } as const
  return free <= lowStockLimit
    ? ({ label: 'منخفض', tone: 'warning' } as const)
    : ({ label: 'متوفر', tone: 'success' } as const)
}

export function listingAvailability(listing: Listing) {
  if (listing.isCurrentlyPublished) return { label: 'منشور', tone: 'success' } as const
  if (listing.isArchived) return { label: 'مؤرشف', tone: 'info' } as const
  if (listing.isPaused) return { label: 'موقوف', tone: 'warning' } as const
  return { label: listing.isDraft ? 'مسودة' : 'غير منشور', tone: 'neutral' } as const
}

const dayNumber = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / 86_400_000
export const daysUntil = (date: Date, today = serverNow()) => dayNumber(date) - dayNumber(today)

export function expiryStatus({ expiryDate }: Listing, today?: Date) {
  if (!expiryDate) return 'none'
  const days = daysUntil(expiryDate, today)
  if (days < 0) return 'expired'
  return days <= expiryWarningDays ? 'expiringSoon' : 'none'
}

export type StockFilter = 'all' | 'available' | 'low' | 'out' | 'expiring' | 'expired' | 'damaged'

export function passesStockFilter(filter: StockFilter, listing: Listing, line?: MerchantInventoryItem) {
  const free = freeOf(listing)
  const threshold = line && line.lowStockThreshold > 0 ? line.lowStockThreshold : lowStockLimit
  switch (filter) {
    case 'available':
      return free > threshold
    case 'low':
      return free > 0 && free <= threshold
    case 'out':
      return free === 0
    case 'expiring':
      return expiryStatus(listing) === 'expiringSoon'
    case 'expired':
      return expiryStatus(listing) === 'expired'
    case 'damaged':
      return damageTypes.includes(toCode(line?.lastMovementType))
    default:
      return true
  }
}

/** The eight most pressing: expired, then about to expire, then running out. A listing can have two. */
export function stockAlerts(listings: readonly Listing[]) {
  const alerts = (type: 'expired' | 'expiringSoon' | 'lowStock', holds: (listing: Listing) => boolean) =>
    listings
      .filter(holds)
      .slice(0, 8)
      .map(listing => ({ type, listing }))
  return [
    ...alerts('expired', listing => expiryStatus(listing) === 'expired'),
    ...alerts('expiringSoon', listing => expiryStatus(listing) === 'expiringSoon'),
    ...alerts('lowStock', listing => freeOf(listing) <= lowStockLimit),
  ].slice(0, 8)
}

type StoreBranch = Pick<MerchantBranchModel, 'id' | 'publicId' | 'branchName'> & { isHeadOffice?: boolean }

export interface BranchOption {
  value: string
  label: string
  /** A listing may name its branch by either identifier. None: the option for listings without a branch. */
  ids: string[]
  isHeadOffice?: boolean
}

export const isInBranch = ({ branchScopeIds }: Listing, { ids }: BranchOption) =>
  ids.length ? branchScopeIds.some(id => ids.includes(normalizeBranchId(id))) : !branchScopeIds.length

/** The store's branches, then those that only its listings name, then "no branch" if a listing has none. */
export function branchOptions(branches: readonly StoreBranch[], listings: readonly Listing[]) {
  const options: BranchOption[] = []
  function add(label: string, known: (string | null)[], isHeadOffice = false) {
    const ids = known.map(id => id?.trim() ?? '').filter(Boolean)
    if (ids[0]) options.push({ value: ids[0], label, ids: ids.map(normalizeBranchId), isHeadOffice })
  }
  for (const branch of branches) add(branch.branchName, [branch.publicId, branch.id], branch.isHeadOffice)
  for (const listing of listings)
    if (!options.some(option => isInBranch(listing, option)))
      add(branchNameOf(listing), [listing.branchPublicId, listing.branchId])
  if (listings.some(listing => !listing.branchScopeIds.length))
    options.push({ value: 'unlinked', label: noBranch, ids: [] })
  return options
}

export const transferDestinations = (options: readonly BranchOption[], listing: Listing) =>
  options.filter(option => option.ids.length && !isInBranch(listing, option))

/** The same part in another branch, where a transfer brings it; the one on sale first. */
export function listingIn(branch: BranchOption | undefined, of: Listing, listings: readonly Listing[]) {
  const isSame = (one: Listing) =>
    one.condition === of.condition &&
    (one.productId && of.productId ? one.productId === of.productId : one.title.trim() === of.title.trim())
  const there = listings.filter(one => branch && !one.isArchived && isInBranch(one, branch) && isSame(one))
  return there.find(one => one.isCurrentlyPublished) ?? there.at(0)
}

const administrators = ['ADMIN', 'admin', 'admin_super', 'admin-super', 'super_admin', 'super-admin']

export function inventoryPermissions(state: AuthState) {
  const can = (right: string) =>
    state.hasAnyRole(administrators) ||
    (state.hasApprovedMerchantOrganization &&
      may(state, 'merchant.inventory.manage', `merchant.inventory.${right}`, 'inventory.manage', `inventory.${right}`))
  return {
    canView: can('view'),
    canAdjust: can('adjust'),
    canTransfer: can('transfer'),
    canStocktake: can('stocktake'),
    canExport: can('export'),
  }
}

/*
 * Holds the rules by which a store's branches are named, filtered, sorted and checked for
 * duplicates. Filters and sorting work on rows, which are branches joined with their metrics,
 * while the duplicate check compares what was typed with the plain branches.
 */
import type { BranchIds } from '@/data/auth/rights/member-scope'
import { type MerchantBranchModel as Branch, isOpenNow } from '@/data/organizations/models/branch'
import type { MerchantBranchMetrics } from './branch-operations'

export const isDisabled = (branch: Branch) => !branch.isActive || branch.temporarilyClosed

/** The name of a branch among others to choose from: customers buy nothing where it is disabled. */
export const choiceOfBranch = (branch: Branch) => branch.branchName + (isDisabled(branch) ? ' (معطل)' : '')

/**
 * Either identifier will do, as a link or a record may carry the one or the other.
 */
export const hasBranchId = (branch: BranchIds, id: string) => branch.id === id || branch.publicId === id

export type BranchRow = Branch & { metrics: MerchantBranchMetrics }

/**
 * A count of open orders that is not known is null and keeps the branch out of `pending`. `closed`
 * is the exact opposite of `open`, so at a given time each branch is in one of the two.
 */
export const branchFilters: { value: string; label: string; keeps: (row: BranchRow, now: Date) => boolean }[] = [
  { value: 'all', label: 'جميع الفروع', keeps: () => true },
  { value: 'pending', label: 'طلبات معلقة', keeps: row => Boolean(row.metrics.openOrdersCount) },
  { value: 'low_stock', label: 'مخزون منخفض', keeps: row => row.metrics.lowStockCount > 0 },
  { value: 'open', label: 'مفتوحة الآن', keeps: isOpenNow },
  { value: 'closed', label: 'مغلقة الآن', keeps: (row, now) => !isOpenNow(row, now) },
  { value: 'main', label: 'الفرع الرئيسي', keeps: row => row.isHeadOffice },
  { value: 'delivery', label: 'توصيل', keeps: row => row.supportsDelivery },
  { value: 'pickup', label: 'استلام', keeps: row => row.supportsPickup },
]

/** The head office, then where most orders wait. */
export const compareBranches = (one: BranchRow, other: BranchRow) =>
  Number(other.isHeadOffice) - Number(one.isHeadOffice) ||
  (other.metrics.openOrdersCount ?? 0) - (one.metrics.openOrdersCount ?? 0) ||
  Number(one.branchName > other.branchName) - Number(one.branchName < other.branchName)

/**
 * "  Main   Branch " and "main branch" count as the same name.
 */
const plainName = (name: string) => name.trim().replace(/\s+/g, ' ').toLowerCase()
/**
 * "(01) 23-45" becomes "012345". A leading plus stays, so a number with its country code differs
 * from one without.
 */
const plainPhone = (phone: string | null) => (phone ?? '').replace(/[\s()-]/g, '')

/** The first of the other branches with the same name or phone decides. */
export function duplicateBranchMessage(typed: { branchName: string; phone: string }, others: readonly Branch[]) {
  // Leave the branch being edited out of `others`, or it is reported as its own duplicate.
  const [name, phone] = [plainName(typed.branchName), plainPhone(typed.phone)]
  for (const other of others) {
    // A blank name or phone matches nothing, so two branches without a phone do not clash.
    const sameName = name !== '' && name === plainName(other.branchName)
    const samePhone = phone !== '' && phone === plainPhone(other.phone)
    if (sameName && samePhone) return 'هذا الفرع موجود مسبقًا، ولا يمكن إضافة فرع بنفس الاسم ورقم الهاتف.'
    if (sameName) return 'اسم الفرع موجود مسبقًا، اختر اسمًا مختلفًا.'
    if (samePhone) return 'رقم هاتف الفرع مستخدم مسبقًا في فرع آخر.'
  }
  return null
}

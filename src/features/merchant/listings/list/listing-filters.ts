import type { ListingBranch } from '@/data/merchant/listings/catalog-models'
import type { MerchantListingModel as Listing } from '@/data/merchant/listings/merchant-listing'

interface StatusFilter {
  chip: string
  sheet: string
  /** Its name in the question before deleting, where that is not the sheet's. */
  bulk?: string
  passes: (listing: Listing) => boolean
}

const hasStatus =
  (...codes: string[]) =>
  (listing: Listing) =>
    codes.includes(listing.normalizedStatus)

const filters = {
  all: { chip: 'الكل', sheet: 'كل المنتجات', passes: () => true },
  published: { chip: 'منشور', sheet: 'المنتجات المنشورة', passes: hasStatus('ACTIVE') },
  draft: { chip: 'مسودة', sheet: 'المسودات', passes: hasStatus('DRAFT', 'INACTIVE') },
  review: { chip: 'قيد المراجعة', sheet: 'قيد المراجعة', passes: one => one.isUnderReview },
  rejected: { chip: 'مرفوض', sheet: 'مرفوضة', passes: one => one.isRejected },
  paused: { chip: 'متوقف', sheet: 'متوقفة', passes: hasStatus('PAUSED') },
  archived: { chip: 'مؤرشف', sheet: 'مؤرشفة', passes: one => one.isArchived },
  out: {
    chip: 'نافد',
    sheet: 'نافدة',
    passes: one => !one.isArchived && (one.isOutOfStock || one.availableQuantity <= 0),
  },
  low: {
    chip: 'منخفض',
    sheet: 'منخفض المخزون',
    bulk: 'منخفضة المخزون',
    passes: one => one.needsStockAttention && one.availableQuantity > 0,
  },
} satisfies Record<string, StatusFilter>

type Status = keyof typeof filters

export const statusFilters: Record<Status, StatusFilter> = filters
export const statusValues = Object.keys(filters) as Status[]

export const sortChoices = [
  { value: 'newest', label: 'الأحدث' },
  { value: 'price', label: 'الأعلى سعراً' },
  { value: 'stock', label: 'الأقل مخزوناً' },
]

export const usualFilters = { q: '', status: 'all' as Status, branch: 'all', sort: 'newest' }
export type ListingFilters = typeof usualFilters

export function visibleListings(
  listings: readonly Listing[],
  { status, branch, sort }: Omit<ListingFilters, 'q'>,
  branches: readonly ListingBranch[] = [],
) {
  const ids = branches.find(one => one.id === branch)?.ids ?? [branch]
  const isInBranch = ({ branchScopeIds, branchName }: Listing) =>
    branch === 'unassigned'
      ? !branchScopeIds.length && !branchName?.trim()
      : branch === 'all' || branchScopeIds.some(id => ids.includes(id))
  const visible = listings.filter(listing => statusFilters[status].passes(listing) && isInBranch(listing))
  if (sort === 'price') visible.sort((one, other) => other.unitPrice - one.unitPrice)
  if (sort === 'stock') visible.sort((one, other) => one.availableQuantity - other.availableQuantity)
  return visible
}

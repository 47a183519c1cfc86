import { useMemo } from 'react'
import { merchantOrdersQuery, orderProofsQuery } from '@/data/merchant/orders/merchant-orders-queries'
import { type BranchChoice, branchChoices, branchIdsIn } from '@/data/merchant/orders/order-branch'
import { awaitsProofReview } from '@/data/merchant/orders/order-rules'
import { useFilters, useWorkplace } from '@/shell/lists/use-filters'
import { usePageData } from '@/shell/page/use-page-data'
import { followOthers } from '../order-work'
import { useOrderBranches } from '../use-order-branches'

/** The orders that this person may see, and the branch whose orders are listed. */
export function useListedOrders(asked: { branchId: string; branchName: string }) {
  const page = usePageData(merchantOrdersQuery(), followOthers)
  const { scope, branchesOf, isPending } = useOrderBranches(page.data)
  const seen = useMemo(
    () => page.data?.filter(order => scope.sees(...branchIdsIn(branchesOf(order)))) ?? [],
    [page.data, scope, branchesOf],
  )

  const withoutProof = useMemo(
    () => seen.filter(order => awaitsProofReview(order) && !order.hasPaymentProof).map(order => order.id),
    [seen],
  )
  const details = usePageData(
    { ...orderProofsQuery(withoutProof), enabled: withoutProof.length > 0 },
    followOthers,
  ).data
  const orders = useMemo(
    () => seen.map(order => details?.find(full => full.id === order.id && full.hasPaymentProof) ?? order),
    [seen, details],
  )

  const offered = useMemo(() => {
    const own = scope.branches.map(({ id, publicId, branchName }) => ({
      branchId: id,
      branchPublicId: publicId,
      branchName,
    }))
    return branchChoices([...own, ...seen.flatMap(branchesOf)]).filter(choice => scope.sees(...choice.keys))
  }, [scope, seen, branchesOf])

  // Kept apart from the other filters: clearing those leaves the person in their branch.
  const own = useWorkplace('merchant-orders-branch', { branch: '' })
  // Whoever follows a link to a branch, or to all, finds that, whatever they chose there the last time.
  const linked = useFilters('merchant-orders-branch', { branch: asked.branchId })
  const chosen = asked.branchId ? linked : own
  const usual = scope.branches.find(branch => branch.isHeadOffice) ?? scope.first
  const key = chosen.values.branch || usual?.id || 'ALL'
  const branch = useMemo((): BranchChoice | null => {
    if (key === 'ALL') return null
    const unknown = { value: key, label: asked.branchName || 'الفرع المحدد', keys: [key] }
    return offered.find(choice => choice.keys.includes(key)) ?? unknown
  }, [key, offered, asked.branchName])

  return {
    // The list waits for the usual branch, so that no card moves away under a finger.
    page: { ...page, data: page.data && !isPending ? orders : undefined },
    orders,
    scope,
    branchesOf,
    branch,
    branchField: {
      value: branch?.value ?? 'ALL',
      heldLabel: branch?.label,
      choices: [{ value: 'ALL', label: 'كل الفروع المتاحة' }, ...offered],
      onChange: chosen.field('branch').onChange,
    },
  }
}

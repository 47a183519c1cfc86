import { useMemo } from 'react'
import { addressOf } from '@/core/routes/address'
import { MerchantBranchOperationsSnapshot } from '@/data/merchant/branches/branch-operations'
import { merchantListingsQuery } from '@/data/merchant/listings/listings-queries'
import { merchantOrdersQuery } from '@/data/merchant/orders/merchant-orders-queries'
import type { MerchantBranchModel as Branch } from '@/data/organizations/models/branch'
import { useSources } from '@/shell/page/use-sources'
import { useBranchScope, useMay, useOpens } from '@/shell/rights/use-rights'

/** The long lists behind the branches' figures. The pages do not wait for them. */
export function useBranchOperations() {
  // Who may not read both would be refused at every try, and keeps to the branches' own counters.
  const opens = useOpens()
  const enabled = opens('/merchant/listings') && opens('/merchant/orders')
  const sources = useSources({
    listings: { ...merchantListingsQuery(), enabled },
    orders: { ...merchantOrdersQuery(), enabled },
  })
  const { listings, orders } = sources.data ?? {}
  const snapshot = useMemo(
    () => listings && orders && MerchantBranchOperationsSnapshot.build(listings, orders),
    [listings, orders],
  )
  return { ...sources, snapshot }
}

/** Where a branch's buttons lead; nowhere for those who would be refused. */
export function useBranchLinks(branch: Branch) {
  const { id, branchName } = branch
  const mayManage = useMay('merchant.branches.manage')
  const scope = useBranchScope(useMemo(() => [branch], [branch]))
  const opens = useOpens()
  return {
    details: addressOf('/merchant/branches/:id/details', { id }),
    orders: opens('/merchant/orders')
      ? addressOf('/merchant/orders', { branchId: id, branchName: branchName.trim() })
      : undefined,
    edit: mayManage && scope.manages(id) ? addressOf('/merchant/branches/:id/edit', { id }) : undefined,
  }
}

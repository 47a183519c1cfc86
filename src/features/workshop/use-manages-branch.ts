import { workshopBranchesQuery } from '@/data/workshop/operations/operations-queries'
import { usePageData } from '@/shell/page/use-page-data'
import { useBranchScope } from '@/shell/rights/use-rights'

/** A member may see a branch's work without being allowed to change it. */
export function useManagesBranch(branchId: string | undefined) {
  const branches = usePageData(workshopBranchesQuery())
  const scope = useBranchScope(branches.data ?? [])
  return !branchId || scope.manages(branchId)
}

import { queryOptions } from '@tanstack/react-query'
import { authController } from '@/data/auth/auth-controller'
import { branchScope } from '@/data/auth/rights/member-scope'
import { organizationManagementRepository as repository } from '@/data/organizations/organizations-repository'
import { hasBranchId } from './branch-rules'

/** The store, and its branch with either identifier. The branch is null when it is not among the person's own. */
export const storeBranchQuery = (id: string) =>
  queryOptions({
    queryKey: ['organizations', 'store', 'branches', id],
    async queryFn() {
      const store = await repository.getMerchantOrganization()
      if (!branchScope(authController.state, store.branches).sees(id)) return { store, branch: null }
      const branch = store.branches.find(one => hasBranchId(one, id)) ?? (await repository.getBranch(id, store.id))
      return { store, branch }
    },
  })

/** Nothing is kept between visits, so the form never starts from an old copy. */
export const editBranchQuery = (id: string) =>
  queryOptions({ ...storeBranchQuery(id), queryKey: ['organizations', 'store', 'edit-branch', id], gcTime: 0 })

import { useMemo } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import { presentKeysOf } from '@/data/merchant/team/permission-policy'
import type { MerchantTeamMemberModel } from '@/data/merchant/team/team-member'
import { merchantTeamQuery, permissionOptionsQuery } from '@/data/merchant/team/team-queries'
import { resolveOwnerMember } from '@/data/merchant/team/team-rules'
import { merchantOrganizationQuery } from '@/data/organizations/merchant-organization-query'
import { useSources } from '@/shell/page/use-sources'
import { useBranchScope, useMay } from '@/shell/rights/use-rights'

export type Team = NonNullable<ReturnType<typeof useTeam>['data']>

/** The store's team as far as the person sees it, and what they may change of it. */
export function useTeam() {
  const page = useSources(
    { store: merchantOrganizationQuery(), members: merchantTeamQuery(), options: permissionOptionsQuery() },
    { needs: ['store', 'members', 'options'] },
  )
  const { store, members, options } = page.data ?? {}
  const auth = useAuth(state => state)
  const mayManage = useMay('merchant.employees.manage')
  const scope = useBranchScope(store?.branches)

  const data = useMemo(() => {
    if (!store || !members || !options) return undefined
    const { owner, employees } = resolveOwnerMember(members, store, auth.isMerchantOwner ? auth.user : null)
    const branchesOf = (member: MerchantTeamMemberModel) => member.branchAccess.map(grant => grant.branchId)
    return {
      owner,
      members: employees.filter(member => scope.sees(...branchesOf(member))),
      permissionOptions: options,
      branches: scope.branches,
      managedBranches: scope.branches.filter(branch => scope.manages(branch.id)),
      mayAdd: mayManage,
      /** Nobody changes their own rights, and a branch's manager only those of people who work in their branches alone. */
      mayChange: (member: MerchantTeamMemberModel) =>
        mayManage &&
        member.id !== '0' &&
        member.userId !== auth.user?.id &&
        branchesOf(member).every(id => scope.manages(id)),
      /** An employee hands on only what they hold themselves; driving is no power over the store. */
      mayGrant: (code: string) =>
        !scope.isLimited ||
        /^(delivery|driver)\./.test(code) ||
        auth.user?.permissions.flatMap(key => [key, ...presentKeysOf(key)]).includes(code) === true,
    }
  }, [store, members, options, auth, scope, mayManage])

  return { ...page, data }
}

import type { OpenTries } from '@/data/open-tries'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'
import type { OrganizationManagementRepository } from '@/data/organizations/organizations-repository'
import type { BranchValues } from '@/data/organizations/store-bodies'

/** A branch is known by the name that was sent, which is unique in a store, and once found by its id. */
export type BranchTry = { name?: string; id?: string }

export const isMadeBy = (tries: OpenTries<BranchTry>, branch: MerchantBranchModel) =>
  tries.sent.some(({ id, name }) => id === branch.id || name === branch.branchName)

/** A try whose reply was lost may have created the branch; what was corrected since must not make a second one. */
export async function createBranchOnce(
  repository: OrganizationManagementRepository,
  tries: OpenTries<BranchTry>,
  branch: BranchValues & { organizationId: string },
) {
  const stored = tries.sent.length ? (await repository.getMerchantOrganization()).branches : []
  const created = stored.find(one => isMadeBy(tries, one))
  if (!created) return tries.send({ name: branch.branchName.trim() }, () => repository.createMerchantBranch(branch))
  tries.add({ id: created.id })
  await repository.updateMerchantBranch(created.id, { ...branch, emptied: () => true })
}

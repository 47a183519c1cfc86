import type { MerchantInvoice } from '@/data/merchant/finance/finance-models'
import type { MerchantBranchModel } from '@/data/organizations/models/branch'

type Branch = Pick<MerchantBranchModel, 'id' | 'publicId' | 'branchName' | 'isHeadOffice'>

export const mainBranchOf = <One extends Branch>(branches: readonly One[]) =>
  branches.find(branch => branch.isHeadOffice) ?? branches[0]

/** By either identifier, else by name. What names no branch of the store goes with its head office, so none is lost. */
export const branchOfInvoice = <One extends Branch>(
  { branchId, branchName }: MerchantInvoice,
  branches: readonly One[],
) =>
  branches.find(branch =>
    branchId ? [branch.id, branch.publicId].includes(branchId) : branch.branchName.trim() === branchName,
  ) ?? mainBranchOf(branches)

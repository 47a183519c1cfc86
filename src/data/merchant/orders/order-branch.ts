import { SmartSearch } from '@/core/search/smart-search'
import type { MerchantOrderModel } from './merchant-order'

/** How an order, one of its lines or a listing names its branch. */
export interface BranchMention {
  branchId: string | null
  branchPublicId: string | null
  branchName: string | null
}

export const mentionsBranch = (one: BranchMention) => Boolean(one.branchId || one.branchPublicId || one.branchName)

/** An order belongs to the branch that it names, and to those of its lines and their listings. */
export const branchesOfOrder = (order: MerchantOrderModel, listings?: ReadonlyMap<string, BranchMention>) =>
  [order, ...order.items.flatMap(line => [line, listings?.get(line.listingId ?? '') ?? []].flat())].filter(
    mentionsBranch,
  )

export const branchIdsIn = (mentions: readonly BranchMention[]) =>
  mentions.flatMap(one => [one.branchId, one.branchPublicId])

export const branchNameIn = (mentions: readonly BranchMention[]) =>
  mentions.map(one => one.branchName?.trim()).find(Boolean) ?? ''

export interface BranchChoice {
  value: string
  label: string
  /** Both identifiers, or the name where there is none. */
  keys: string[]
}

const keysOf = ({ branchId, branchPublicId, branchName }: BranchMention) => {
  const ids = [branchPublicId, branchId].map(id => id?.trim() ?? '').filter(Boolean)
  return ids.length ? ids : [branchName?.trim() ?? ''].filter(Boolean)
}

/** A branch is named by either of two identifiers, or by its name alone, and is offered once. */
export function branchChoices(mentions: readonly BranchMention[]) {
  const choices: BranchChoice[] = []
  for (const mention of mentions) {
    const keys = keysOf(mention)
    if (keys[0] && !choices.some(choice => isInBranch([mention], choice)))
      choices.push({ value: keys[0], label: mention.branchName?.trim() || keys[0], keys })
  }
  return choices.sort((one, other) => Number(one.label > other.label) - Number(one.label < other.label))
}

export const isInBranch = (mentions: readonly BranchMention[], { keys, label }: BranchChoice) =>
  mentions.some(mention =>
    mention.branchId || mention.branchPublicId
      ? keysOf(mention).some(key => keys.includes(key))
      : SmartSearch.normalize(mention.branchName) === SmartSearch.normalize(label),
  )

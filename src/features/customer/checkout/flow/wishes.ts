import { toWhole } from '@/core/read/read'
import type { CheckoutMerchantPreview } from '@/data/cart/checkout/checkout-models'
import type { ProviderSelection } from '@/data/cart/checkout/checkout-repository'

/** From which branch the parts of one merchant come, and how. */
export interface Wish {
  branchId: string
  mode: 'pickup' | 'delivery'
}

/** By the merchant's organisation. */
export type Wishes = Readonly<Record<string, Wish>>

type Merchants = readonly CheckoutMerchantPreview[]

const isDelivered = ({ fulfillmentMethod }: CheckoutMerchantPreview) => fulfillmentMethod.toUpperCase() === 'DELIVERY'

/** The branch that serves, and what it can do. */
export function serviceOf(merchant: CheckoutMerchantPreview, branchId = merchant.selectedBranchId) {
  const branch = merchant.eligibleBranches.find(one => one.id === branchId) ?? merchant.eligibleBranches[0]
  return {
    branch,
    pickup: merchant.supportsPickup && branch?.supportsPickup === true,
    delivery: merchant.supportsDelivery && branch?.supportsDelivery === true,
  }
}

const byOrganization = (merchants: Merchants, wishOf: (merchant: CheckoutMerchantPreview) => Wish): Wishes =>
  Object.fromEntries(merchants.map(one => [one.organizationId, wishOf(one)]))

/** What the customer wants, as far as the merchants can do it; the rest as it is usual. */
export const possibleWishes = (merchants: Merchants, wishes: Wishes, hasAddress: boolean) =>
  byOrganization(merchants, merchant => {
    const wish = wishes[merchant.organizationId]
    const isEligible = merchant.eligibleBranches.some(one => one.id === wish?.branchId)
    const branchId = wish && isEligible ? wish.branchId : merchant.selectedBranchId
    const can = serviceOf(merchant, branchId)
    const isUsual = can.delivery && (!can.pickup || (hasAddress && isDelivered(merchant)))
    return { branchId, mode: wish && can[wish.mode] ? wish.mode : isUsual ? 'delivery' : 'pickup' }
  })

/** What was priced. A delivery that waits for its address is priced as a pickup, and stays what the customer wants. */
export const pricedWishes = (merchants: Merchants, wishes: Wishes, hasAddress: boolean) =>
  byOrganization(merchants, merchant => {
    const waits = !hasAddress && wishes[merchant.organizationId]?.mode === 'delivery'
    return { branchId: merchant.selectedBranchId, mode: waits || isDelivered(merchant) ? 'delivery' : 'pickup' }
  })

export const wantsDelivery = (wishes: Wishes) => Object.values(wishes).some(one => one.mode === 'delivery')

export const allPickup = (wishes: Wishes): Wishes =>
  Object.fromEntries(Object.entries(wishes).map(([id, wish]) => [id, { ...wish, mode: 'pickup' }]))

export function selectionsFor(merchants: Merchants, wishes: Wishes, hasAddress: boolean): ProviderSelection[] {
  return merchants.flatMap(({ organizationId }) => {
    const wish = wishes[organizationId]
    if (!wish?.branchId.trim()) return []
    return {
      organizationId: numberOf(organizationId),
      branchId: numberOf(wish.branchId),
      fulfillmentMethod: hasAddress && wish.mode === 'delivery' ? 'DELIVERY' : 'PICKUP',
    }
  })
}

/** A choice must not get lost on its way: without its number, nothing is sent. */
function numberOf(id: string) {
  const number = toWhole(id)
  if (number === null) throw new TypeError(`Not a number: ${id}`)
  return number
}

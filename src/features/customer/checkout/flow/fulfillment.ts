import { toWhole } from '@/core/read/read'
import type { CheckoutMerchantPreview } from '@/data/cart/checkout/checkout-models'
import type { ProviderSelection } from '@/data/cart/checkout/checkout-repository'

/** From which branch the parts of one merchant come, and how. */
export interface Fulfillment {
  branchId: string
  mode: 'pickup' | 'delivery'
}

/** By the merchant's organisation. */
export type Fulfillments = Readonly<Record<string, Fulfillment>>

type Merchants = readonly CheckoutMerchantPreview[]

export const isDelivered = ({ fulfillmentMethod }: CheckoutMerchantPreview) =>
  fulfillmentMethod.toUpperCase() === 'DELIVERY'

/** The branch that serves, and what it can do. */
export function serviceOf(merchant: CheckoutMerchantPreview, branchId = merchant.selectedBranchId) {
  const branch = merchant.eligibleBranches.find(one => one.id === branchId) ?? merchant.eligibleBranches[0]
  return {
    branch,
    pickup: merchant.supportsPickup && branch?.supportsPickup === true,
    delivery: merchant.supportsDelivery && branch?.supportsDelivery === true,
  }
}

/** The branch delivers, but not all that is bought from it. */
export function isHeldByParts(merchant: CheckoutMerchantPreview, branchId?: string) {
  const { branch, delivery } = serviceOf(merchant, branchId)
  return !delivery && branch?.supportsDelivery === true
}

const byOrganization = (
  merchants: Merchants,
  fulfillmentOf: (merchant: CheckoutMerchantPreview) => Fulfillment,
): Fulfillments => Object.fromEntries(merchants.map(one => [one.organizationId, fulfillmentOf(one)]))

/** What the customer wants, as far as the merchants can do it; the rest as it is usual. */
export const possibleFulfillments = (merchants: Merchants, fulfillments: Fulfillments, hasAddress: boolean) =>
  byOrganization(merchants, merchant => {
    const chosen = fulfillments[merchant.organizationId]
    const isEligible = merchant.eligibleBranches.some(one => one.id === chosen?.branchId)
    const branchId = chosen && isEligible ? chosen.branchId : merchant.selectedBranchId
    const can = serviceOf(merchant, branchId)
    const isUsual = can.delivery && (!can.pickup || (hasAddress && isDelivered(merchant)))
    return { branchId, mode: chosen && can[chosen.mode] ? chosen.mode : isUsual ? 'delivery' : 'pickup' }
  })

/** The branch that gives the parts out now, where the one to which the customer meant to come no longer does. */
export const movedPickup = (merchants: Merchants, meant: Fulfillments) =>
  merchants.flatMap(merchant => {
    const { branchId, mode } = meant[merchant.organizationId] ?? {}
    const isOffered = merchant.eligibleBranches.some(one => one.id === branchId)
    return branchId && mode === 'pickup' && !isOffered ? (serviceOf(merchant).branch?.name ?? []) : []
  })

/** What was priced. A delivery that waits for its address is priced as a pickup, and stays what the customer wants. */
export const pricedFulfillments = (merchants: Merchants, fulfillments: Fulfillments, hasAddress: boolean) =>
  byOrganization(merchants, merchant => {
    const waits = !hasAddress && fulfillments[merchant.organizationId]?.mode === 'delivery'
    return { branchId: merchant.selectedBranchId, mode: waits || isDelivered(merchant) ? 'delivery' : 'pickup' }
  })

export const wantsDelivery = (fulfillments: Fulfillments) =>
  Object.values(fulfillments).some(one => one.mode === 'delivery')

/** Every merchant's parts are an order of their own: one may be delivered while another is fetched. */
export function handoverOf(fulfillments: Fulfillments) {
  if (!wantsDelivery(fulfillments)) return 'pickup'
  return Object.values(fulfillments).every(one => one.mode === 'delivery') ? 'delivery' : 'both'
}

export const handoverWords = {
  delivery: {
    received: 'توصيل حسب العنوان المختار',
    paidWhen: 'عند توصيل الطلب',
    paidHow: 'الدفع نقدًا للموصل عند التوصيل',
    cash: 'نقدًا للموصل عند التوصيل',
    cashLabel: 'نقدًا عند التوصيل',
  },
  pickup: {
    received: 'استلام من الفروع',
    paidWhen: 'عند الاستلام من الفرع',
    paidHow: 'الدفع نقدًا في الفرع عند الاستلام',
    cash: 'نقدًا في الفرع',
    cashLabel: 'نقدًا عند الاستلام من الفرع',
  },
  both: {
    received: 'توصيل واستلام من الفروع',
    paidWhen: 'عند استلام كل طلب',
    paidHow: 'الدفع نقدًا عند استلام كل طلب',
    cash: 'نقدًا للموصل، وفي الفرع لما تستلمه بنفسك',
    cashLabel: 'نقدًا عند استلام كل طلب',
  },
}

export const allPickup = (fulfillments: Fulfillments): Fulfillments =>
  Object.fromEntries(Object.entries(fulfillments).map(([id, chosen]) => [id, { ...chosen, mode: 'pickup' }]))

export function selectionsFor(
  merchants: Merchants,
  fulfillments: Fulfillments,
  hasAddress: boolean,
): ProviderSelection[] {
  return merchants.flatMap(({ organizationId }) => {
    const chosen = fulfillments[organizationId]
    if (!chosen?.branchId.trim()) return []
    return {
      organizationId: numberOf(organizationId),
      branchId: numberOf(chosen.branchId),
      fulfillmentMethod: hasAddress && chosen.mode === 'delivery' ? 'DELIVERY' : 'PICKUP',
    }
  })
}

/** A choice must not get lost on its way: without its number, nothing is sent. */
function numberOf(id: string) {
  const number = toWhole(id)
  if (number === null) throw new TypeError(`Not a number: ${id}`)
  return number
}

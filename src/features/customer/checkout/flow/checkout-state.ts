import { fitting } from '@/core/storage/kept-shape'
import { personalDraft } from '@/data/auth/personal-draft'
import { checkoutDraftKey } from '@/data/cart/checkout/checkout-draft'
import type { Transfer } from '@/data/cart/checkout/order-placement'
import { accountLine } from '@/data/cart/checkout/payment-hold'
import type { CustomerAddressModel } from '@/data/profile/customer-address'
import type { PickedFile } from '@/platform/pick-files'
import type { Fulfillments } from './fulfillment'
import { destinationOf, optionSeen, type PaymentChoice, selectedOption } from './payment-choice'
import type { PricedCart } from './price-cart'

/** What the customer chose and typed. */
interface CheckoutChoices extends PaymentChoice {
  fulfillments: Fulfillments
  /** When their price was last asked for. */
  quotedAt: number
  addressId: string | null
  /** What of these the customer has chosen: 'address', and by store 'branch 11' and 'mode 11'. The rest is as usual. */
  chosen: readonly string[]
  coupon: string
  /** The one that the customer had priced last. What stands in the field since is still being typed. */
  askedCoupon: string
  note: string
  /** The number of the transfer. */
  reference: string
  /** What the customer was asked to pay when they named the transfer, or attached its last receipt. */
  paidAmount: number | null
  /** The account that stood here for the transfer: whoever went to the bank since may have paid to it. */
  seenAccount: { store: string; account: string } | null
  /** Who sent the money, and from where; nothing as long as the account's own data holds. */
  senderName: string | null
  senderIdentifier: string | null
  /** Under which the device keeps the receipt. */
  receiptId: string
}

export interface CheckoutState extends CheckoutChoices {
  receipt: PickedFile | null
  acceptedTerms: boolean
  /** The changes that were accepted: others need another consent. */
  acceptedChanges: string
  stage: 'choosing' | 'placing' | 'ordered'
  /** An order was sent, and nobody knows yet whether it arrived: until then nobody is asked for money. */
  mayBeOrdered: boolean
  /** Why no order was placed. */
  problem: string
  /** It was for something of the transfer: what is missing there is marked from then on. */
  proofTried: boolean
}

/** The quote, and what the page shows beside it. */
export interface CheckoutData extends PricedCart {
  addresses: readonly CustomerAddressModel[]
  /** They could not be read, so none in the list does not mean that the customer has none. */
  addressesFailed: boolean
  /** The same, for the reload by itself once the line is back. */
  isOffline: boolean
  /** The chosen one, which may be out of sight as long as the list cannot be had. */
  addressId: string | null
  cityName: string
  districtName: string
  /** The one who pays, as far as the account and the address tell. */
  sender: { name: string; identifier: string }
  /** The choices that are in the price. */
  pricedFor: string
}

export const nothingChosen: CheckoutState = {
  fulfillments: {},
  quotedAt: Number.MAX_SAFE_INTEGER,
  addressId: null,
  chosen: [],
  coupon: '',
  askedCoupon: '',
  note: '',
  timing: 'ON_RECEIPT',
  paymentCode: '',
  reference: '',
  paidAmount: null,
  seenAccount: null,
  senderName: null,
  senderIdentifier: null,
  receiptId: '',
  receipt: null,
  acceptedTerms: false,
  acceptedChanges: '',
  stage: 'choosing',
  mayBeOrdered: false,
  problem: '',
  proofTried: false,
}

/** Without what was only usual for the cart and the account when the customer last looked. */
export const ownChoices = ({ fulfillments, addressId, chosen }: CheckoutState) => ({
  fulfillments: Object.fromEntries(
    Object.entries(fulfillments).flatMap(([store, { branchId, mode }]) => {
      if (chosen.includes(`branch ${store}`)) return [[store, { branchId, mode }]]
      return chosen.includes(`mode ${store}`) ? [[store, { branchId: '', mode }]] : []
    }),
  ),
  addressId: chosen.includes('address') ? addressId : null,
})

/** All choices on which the price depends. */
export const priceKey = ({
  fulfillments,
  addressId,
  coupon,
}: Pick<CheckoutState, 'fulfillments' | 'addressId' | 'coupon'>) =>
  JSON.stringify([fulfillments, addressId, coupon.trim()])

/** What an order is placed with, to tell later whether it stands as the customer wants it. Nothing before the first quote. */
export const choicesKey = (state: CheckoutState) =>
  Object.keys(state.fulfillments).length
    ? JSON.stringify([priceKey(state), state.note.trim(), state.timing, state.paymentCode])
    : ''

/** What is still to be paid of the sum, or was paid beyond it, since the customer made the transfer. */
export const changeSincePaid = ({ preview }: CheckoutData, { paidAmount }: CheckoutState) =>
  paidAmount === null ? 0 : preview.total - paidAmount

/** The transfer was told beside the account of a store from which nothing is bought any more. */
export const paidElsewhere = ({ preview: { merchants } }: CheckoutData, { paidAmount, seenAccount }: CheckoutState) =>
  paidAmount !== null &&
  seenAccount !== null &&
  merchants.length > 0 &&
  merchants.every(one => one.organizationId !== seenAccount.store)

/** The account of its transfer that stands on the page now. */
export const accountNow = ({ preview }: CheckoutData, state: CheckoutState) => ({
  store: preview.merchants[0]?.organizationId ?? '',
  account: accountLine(destinationOf(selectedOption(preview.paymentOptions, state))),
})

/** The one that stood there before, if the store has replaced it since. */
export function replacedAccount(data: CheckoutData, state: CheckoutState) {
  const { store, account } = accountNow(data, state)
  const { seenAccount: seen } = state
  if (seen?.store !== store || seen.account === account) return ''
  return optionSeen(data.preview.paymentOptions, seen) ? '' : seen.account
}

/** Whether the quote is for what the page shows as chosen. */
export const isPriced = (data: CheckoutData, state: CheckoutState) => data.pricedFor === priceKey(state)

/** The prices themselves count too: a server may tell of each change in the same words. */
export const changesIn = ({ preview: { changes, subtotal } }: PricedCart) => JSON.stringify([changes, subtotal])
export const areChangesAccepted = (data: PricedCart, state: CheckoutState) => state.acceptedChanges === changesIn(data)

export const senderOf = (data: CheckoutData | undefined, { senderName, senderIdentifier }: CheckoutState) => ({
  name: senderName ?? data?.sender.name ?? '',
  identifier: senderIdentifier ?? data?.sender.identifier ?? '',
})

export function toldTransfer(state: CheckoutState, data?: CheckoutData): Transfer {
  const { name: senderName, identifier: senderIdentifier } = senderOf(data, state)
  const declaredAmount = state.paidAmount ?? data?.preview.total ?? 0
  return { reference: state.reference, senderName, senderIdentifier, declaredAmount }
}

const draft = personalDraft<CheckoutChoices>(checkoutDraftKey)

export const checkoutDraft = {
  read: () => fitting(nothingChosen, draft.read()),
  /** A consent is given anew, and a receipt lies elsewhere. */
  keep({
    receipt,
    acceptedTerms,
    acceptedChanges,
    stage,
    mayBeOrdered,
    problem,
    proofTried,
    ...choices
  }: CheckoutState) {
    draft.keep(choices)
  },
}

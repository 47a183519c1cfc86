import { toCents } from '@/core/format/amounts'
import { firstMap, firstRead, firstText, type JsonMap, toTrimmed, toTruth } from '@/core/read/read'
import type { AccountOwner } from '../accounts/bank-account'
import { statedAmount } from '../payment-record'

const defaultRates = { MERCHANT: 10, WAREHOUSE: 5, WORKSHOP: 7, SERVICE_ORDER: 7 }
const defaultNumbers = {
  deliveryPlatformSharePercent: 0,
  merchantHoldHours: 48,
  minPayoutAmount: 50_000,
  maxPayoutAmount: 0,
}
const defaultSwitches = {
  autoReleasePendingBalances: true,
  autoCreateSettlements: false,
  settlementApprovalRequired: true,
}
const defaultChoices = { settlementMode: 'MANUAL', discountFunding: 'MERCHANT' }

function switchIn(value: unknown) {
  if (typeof value === 'number') return value !== 0
  const word = toTrimmed(value).toLowerCase()
  return /^(on|enabled)$/.test(word) || (/^(off|disabled)$/.test(word) ? false : toTruth(word))
}

const readAll = <Values extends object>(defaults: Values, read: (key: string) => unknown) =>
  Object.fromEntries(Object.entries(defaults).map(([key, usual]) => [key, read(key) ?? usual])) as Values

function readPolicy(raw: JsonMap) {
  const rates = firstMap(raw, 'commissionRates')
  return {
    settings: {
      ...readAll(defaultRates, kind => statedAmount(rates, kind)),
      ...readAll(defaultNumbers, key => statedAmount(raw, key)),
      ...readAll(defaultSwitches, key => firstRead(raw, [key], switchIn)),
      ...readAll(defaultChoices, key => firstText(raw, key) || null),
    },
    usesDefaults: Object.keys(rates).length === 0,
    organizationRates: firstMap(raw, 'organizationRates'),
  }
}

export type PaymentPolicy = ReturnType<typeof readPolicy>
export const PaymentPolicy = { fromMap: readPolicy }
export type PolicySettings = PaymentPolicy['settings']

export const defaultMinPayout = defaultNumbers.minPayoutAmount

const idsOf = (store: AccountOwner) => [store.organizationId, store.publicId].filter(Boolean)

export const ownRate = ({ organizationRates }: PaymentPolicy, store: AccountOwner) =>
  statedAmount(organizationRates, ...idsOf(store))

export const effectiveRate = (policy: PaymentPolicy, store: AccountOwner) =>
  ownRate(policy, store) ??
  (store.providerType.includes('WAREHOUSE') ? policy.settings.WAREHOUSE : policy.settings.MERCHANT)

/** The stored document with the changes over it. What it lacks is written as it was shown; all else stays. */
export function withSettings(stored: JsonMap, changes: Partial<PolicySettings>): JsonMap {
  const { MERCHANT, WAREHOUSE, WORKSHOP, SERVICE_ORDER, ...others } = { ...readPolicy(stored).settings, ...changes }
  const { settlementMode, discountFunding } = others
  const schedule = settlementMode === 'MANUAL' ? 'MANUAL' : 'THRESHOLD_OR_MANUAL'
  return {
    ...stored,
    commissionRates: { ...firstMap(stored, 'commissionRates'), MERCHANT, WAREHOUSE, WORKSHOP, SERVICE_ORDER },
    ...others,
    payoutSchedule: (!changes.settlementMode && stored.payoutSchedule) || schedule,
    proofReviewMode: 'ADMIN_AND_MERCHANT_VIEW',
    merchantCanViewPaymentProofs: true,
    promotionFunding: (!changes.discountFunding && stored.promotionFunding) || discountFunding,
    currency: 'YER',
  }
}

export const withOrganizationRate = (stored: JsonMap, store: AccountOwner, rate: number): JsonMap => ({
  ...stored,
  organizationRates: {
    ...firstMap(stored, 'organizationRates'),
    ...Object.fromEntries(idsOf(store).map(id => [id, rate])),
  },
})

export const exampleAmount = 1500

export const readFlowPreview = (raw: JsonMap) => ({
  customerPays: statedAmount(raw, 'customerPays'),
  commission: statedAmount(raw, 'platformCommission'),
  merchantNet: statedAmount(raw, 'merchantNetAmount'),
})
/** How the server would split one example payment. */
export type FlowPreview = ReturnType<typeof readFlowPreview>

/** What the server does not say about the example is worked out from the policy. */
export function exampleSplit(policy: PaymentPolicy, preview?: FlowPreview) {
  const customerPays = preview?.customerPays ?? exampleAmount
  const commission = preview?.commission ?? toCents((customerPays * policy.settings.MERCHANT) / 100)
  return { customerPays, commission, merchantNet: preview?.merchantNet ?? customerPays - commission }
}

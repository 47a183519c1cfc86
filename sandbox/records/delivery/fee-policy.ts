/*
 * Keeps each store's delivery tariff, checks it when it is set, and works out the fee for a
 * distance.
 */
import { invalid, textOf } from '../../server/reply'
import { perWorld, type World } from '../../server/world'

/** What a store charges for delivery within a town. The checkout reads it. */
export interface FeePolicy {
  ratePerMeter: number
  minFee: number | null
  maxFee: number | null
  label: string
}

const policies = perWorld(() => new Map<number, FeePolicy>())

/**
 * A store that has set nothing charges 1 for each metre, without limits.
 */
export const feePolicyOf = (world: World, organizationId: number): FeePolicy =>
  policies(world).get(organizationId) ?? { ratePerMeter: 1, minFee: null, maxFee: null, label: '' }

export function setFeePolicy(world: World, organizationId: number, sent: Record<string, unknown>) {
  const limit = (value: unknown) => (textOf(value) ? Number(value) : null)
  const [minFee, maxFee] = [limit(sent.minFee), limit(sent.maxFee)]
  const ratePerMeter = Number(sent.ratePerMeter)
  // Text that is no number becomes NaN, which fails `>= 0` and is refused with the negative ones.
  if (![ratePerMeter, minFee ?? 0, maxFee ?? 0].every(one => one >= 0))
    invalid('أدخل سعر المتر وحدود الرسوم بأرقام صحيحة')
  if (maxFee && maxFee < (minFee ?? 0)) invalid('الحد الأعلى أقل من الحد الأدنى')
  policies(world).set(organizationId, { ratePerMeter, minFee, maxFee, label: textOf(sent.label) })
}

/**
 * At 0.5 a metre, 1,200 metres make 600; a minimum of 800 lifts that to 800. A maximum of 0 counts
 * as none, as it does in the check above.
 */
export const feeFor = ({ ratePerMeter, minFee, maxFee }: FeePolicy, meters: number) =>
  Math.min(maxFee || Infinity, Math.max(minFee ?? 0, Math.round(meters * ratePerMeter)))

/*
 * Links a person to the one whose code they entered. Codes are not stored: they are worked out
 * from the position in people(world), both when shown and when looked up, so the two formulas must
 * stay alike.
 */
import { crowdId } from '../seed/customers/crowd'
import { castId, type Person, people } from '../seed/people'
import { refuse } from '../server/reply'
import { perWorld, type World } from '../server/world'

interface Referral {
  referrerId: string
  referredId: string
  status: 'PENDING' | 'REWARDED'
  rewards: { points: number }[]
}

export const referrals = perWorld((): Referral[] => [
  { referrerId: castId('customer'), referredId: crowdId(2), status: 'PENDING', rewards: [] },
  { referrerId: castId('customer'), referredId: crowdId(1), status: 'REWARDED', rewards: [{ points: 100 }] },
])

/**
 * The first person has BRN1001, the fourth BRN1004.
 */
export const referralCodeOf = (world: World, person: Person) => `BRN${1001 + people(world).indexOf(person)}`

export function applyReferralCode(world: World, person: Person, code: string) {
  // Small letters are accepted: 'brn1001' finds the first person.
  const referrer = people(world).find((_, index) => `BRN${1001 + index}` === code.toUpperCase())
  if (!referrer) refuse(400, 'REFERRAL_UNKNOWN', 'كود الإحالة غير صحيح')
  if (referrer === person) refuse(400, 'REFERRAL_OWN', 'لا يمكنك استخدام كودك الخاص')
  // Any earlier referral counts here, rewarded or still pending.
  if (referrals(world).some(one => one.referredId === person.id))
    refuse(409, 'REFERRAL_EXISTS', 'حسابك مرتبط بكود إحالة من قبل')
  referrals(world).unshift({ referrerId: referrer.id, referredId: person.id, status: 'PENDING', rewards: [] })
}

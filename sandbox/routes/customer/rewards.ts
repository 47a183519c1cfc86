/*
 * Gives a signed-in customer their wallet, loyalty points and referrals. Balances and entries are
 * read from the wallet records, points from the object that rewardsOf returns. Redeeming is where
 * the two meet, taking points from one and crediting the other.
 */
import type { Context, Hono } from 'hono'
import { moveWallet, requestTopUp, walletEntriesOf, walletOf } from '../../records/money/wallet'
import { applyReferralCode, referralCodeOf, referrals } from '../../records/referrals'
import { rewardsOf } from '../../seed/customers/accounts'
import { readBody, refuse, reply } from '../../server/reply'
import { signedIn } from '../../server/sessions'
import type { World } from '../../server/world'

/** What a point is worth in the wallet. */
const rialsAPoint = 10

export function rewardRoutes(app: Hono, world: World) {
  // Callers get the person's rewards object itself, and redeeming changes it in place.
  const own = (c: Context) => rewardsOf(world, signedIn(world, c).person.id)
  app.get('/wallet/me', c => reply(c, { balance: walletOf(world, signedIn(world, c).person.id), currency: 'YER' }))
  app.get('/wallet/me/ledger', c => {
    // Direction comes from the sign of the amount, so zero counts as a credit. Type and note are
    // each sent under two names.
    const entries = walletEntriesOf(world, signedIn(world, c).person.id)
    return reply(
      c,
      entries.map(({ amount, balanceAfter, type, note, createdAt }) => ({
        amount,
        balance_after: balanceAfter,
        transaction_type: type,
        entryType: type,
        direction: amount < 0 ? 'DEBIT' : 'CREDIT',
        note,
        description: note,
        created_at: createdAt,
      })),
    )
  })
  app.get('/loyalty/me', c => reply(c, { balance: own(c).points }))
  app.get('/loyalty/me/transactions', c => reply(c, own(c).loyalty))

  app.post('/loyalty/redeem-to-wallet', async c => {
    const { person } = signedIn(world, c)
    const rewards = own(c)
    const points = Number((await readBody(c)).points)
    // A missing or wordy value became NaN above and fails the integer test. Fractions fail too,
    // and 100 is the smallest number taken.
    if (!Number.isInteger(points) || points < 100) refuse(422, 'TOO_FEW_POINTS', 'أقل عدد يمكن استبداله 100 نقطة')
    if (points > rewards.points) refuse(422, 'NOT_ENOUGH_POINTS', 'رصيد نقاطك لا يكفي')
    const created_at = world.now().toISOString()
    // 150 points put 1500 in the wallet. The wallet moves first, so if that throws, the points are
    // still there.
    moveWallet(world, person.id, points * rialsAPoint, 'POINTS_REDEMPTION', 'استبدال نقاط')
    rewards.points -= points
    // Recorded as a negative number at the head of the list, matching the deduction above.
    rewards.loyalty.unshift({ points: -points, transaction_type: 'REDEEM', reference_type: 'WALLET', created_at })
    return reply(c, {})
  })

  app.post('/wallet/me/topups', async c => {
    const { person } = signedIn(world, c)
    // The amount isn't checked here: a missing one reaches requestTopUp as NaN.
    const { id, amount, status } = requestTopUp(world, person.id, Number((await readBody(c)).amount))
    return reply(c, { id, amount, status }, 201)
  })

  app.get('/referrals/me', c => {
    const { person } = signedIn(world, c)
    // Lists the people this person invited, not the referral that brought them in.
    const invited = referrals(world).filter(one => one.referrerId === person.id)
    return reply(c, {
      code: { code: referralCodeOf(world, person) },
      relationships: invited.map(({ status, rewards }) => ({ status, rewards })),
    })
  })

  app.post('/referrals/apply', async c => {
    const { person } = signedIn(world, c)
    applyReferralCode(world, person, (await readBody(c, { code: 'أدخل كود الإحالة' })).code)
    return reply(c, {})
  })
}

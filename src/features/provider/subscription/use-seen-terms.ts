import { useEffect, useLayoutEffect, useState } from 'react'
import { fitting } from '@/core/storage/kept-shape'
import { personalDraft } from '@/data/auth/personal-draft'
import type { MerchantSubscriptionStatus } from '@/data/subscriptions/merchant-subscription-status'
import { type PaymentAccountModel, titleOfAccount } from '@/data/subscriptions/payment-account'
import { suggestedPlan, sumAskedFor } from '@/data/subscriptions/subscription-application'
import type { SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'

const nothingSeen = { after: '', planId: '', planName: '', amount: null as number | null, accountId: 0, account: '' }

/** Changes with every payment that is decided and every plan that runs out: what was paid before pays for nothing new. */
const standingOf = ({ subscription, decidedUpgrade, hasActiveUsableSubscription }: MerchantSubscriptionStatus) =>
  [subscription?.id, subscription?.endsAt?.getTime(), decidedUpgrade?.id, hasActiveUsableSubscription].join()

interface Offered {
  plans?: readonly SubscriptionPlanModel[]
  /** The plan that they chose themselves. */
  chosenId: string
  /** The account that they chose: it stays when their plan ends before they have sent the receipt. */
  accountId: number
  status: MerchantSubscriptionStatus
  accounts?: readonly PaymentAccountModel[]
}

/**
 * What somebody was asked to pay, and to which account, before they went to the bank: both may change meanwhile, and
 * whoever has paid must neither pay twice nor be taken to have paid by the new terms.
 */
export function useSeenTerms(organizationId: string, { plans = [], chosenId, accountId, status, accounts }: Offered) {
  const draft = personalDraft<typeof nothingSeen>(`brintova.seen-subscription.${organizationId}`)
  const [kept, setKept] = useState(() => ({ ...nothingSeen, ...fitting(nothingSeen, draft.read()) }))
  // biome-ignore lint/correctness/useExhaustiveDependencies: the draft is the organisation's
  useLayoutEffect(() => draft.keep(kept), [kept])
  const after = standingOf(status)
  const forThisPayment = (terms: typeof nothingSeen) => (terms.after === after ? terms : { ...nothingSeen, after })
  const seen = forThisPayment(kept)
  const see = (news: Partial<typeof nothingSeen>) => setKept(now => ({ ...forThisPayment(now), ...news }))

  // The plan that they saw stays theirs when others are added.
  const plan = plans.find(one => one.id === (chosenId || seen.planId)) ?? suggestedPlan(plans, status)
  const known = accounts?.find(one => one.id === (seen.accountId || accountId))
  const account = known ?? accounts?.at(0)
  const isReplaced = accounts !== undefined && seen.account !== '' && (!known || titleOfAccount(known) !== seen.account)

  const seePlan = (amount: number | null = null) => see({ planId: plan?.id, planName: plan?.label, amount })
  const seeAccount = (one?: PaymentAccountModel) =>
    see({ accountId: one?.id ?? 0, account: one ? titleOfAccount(one) : '' })
  useEffect(() => {
    if (plan && seen.amount === null) seePlan(sumAskedFor(plan, status))
    if (plan && account && !seen.account) seeAccount(account)
  })

  return {
    plan,
    /** The one to pay to. */
    accountId: accounts && (account?.id ?? seen.accountId),
    /** The one that they may have paid to, where it has been replaced since. */
    replacedAccount: isReplaced ? seen.account : '',
    chooseAccount: seeAccount,
    /** What they were asked for, where it was another plan or sum. */
    before:
      plan && seen.amount !== null && (plan.id !== seen.planId || plan.priceAmount !== seen.amount)
        ? { planName: seen.planName, amount: seen.amount }
        : null,
    /** From now on the plan's price is what they pay. */
    agreeOnPrice: () => seePlan(plan?.priceAmount),
    /** They look at another plan. */
    forgetPlan: () => see({ planId: '', amount: null }),
    /** They have not paid by the old terms. */
    startAgain() {
      seeAccount(account)
      seePlan(plan?.priceAmount)
    },
  }
}

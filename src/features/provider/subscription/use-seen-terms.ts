import { useEffect, useLayoutEffect, useState } from 'react'
import { fitting } from '@/core/storage/kept-shape'
import { personalDraft } from '@/data/auth/personal-draft'
import type { MerchantSubscriptionStatus } from '@/data/subscriptions/merchant-subscription-status'
import { type PaymentAccountModel, titleOfAccount } from '@/data/subscriptions/payment-account'
import { sumAskedFor } from '@/data/subscriptions/subscription-application'
import type { SubscriptionPlanModel } from '@/data/subscriptions/subscription-plan'

const nothingSeen = { accountId: 0, account: '', amount: null as number | null }

interface Terms {
  plan?: SubscriptionPlanModel
  status: MerchantSubscriptionStatus
  accounts?: readonly PaymentAccountModel[]
}

/**
 * What somebody was asked to pay, and to which account, before they went to the bank: both may change meanwhile, and
 * whoever has paid must neither pay twice nor be taken to have paid by the new terms.
 */
export function useSeenTerms(organizationId: string, { plan, status, accounts }: Terms) {
  const draft = personalDraft<typeof nothingSeen>(`brintova.seen-subscription.${organizationId}`)
  const [seen, setSeen] = useState(() => ({ ...nothingSeen, ...fitting(nothingSeen, draft.read()) }))
  // biome-ignore lint/correctness/useExhaustiveDependencies: the draft is the organisation's
  useLayoutEffect(() => draft.keep(seen), [seen])
  const see = (news: Partial<typeof nothingSeen>) => setSeen(now => ({ ...now, ...news }))
  const seeAccount = (account?: PaymentAccountModel) =>
    see({ accountId: account?.id ?? 0, account: account ? titleOfAccount(account) : '' })

  const known = accounts?.find(one => one.id === seen.accountId)
  const isReplaced = accounts !== undefined && seen.account !== '' && (!known || titleOfAccount(known) !== seen.account)
  const account = known ?? accounts?.at(0)
  useEffect(() => {
    if (plan && seen.amount === null) see({ amount: sumAskedFor(plan, status) })
    if (plan && account && !seen.account) seeAccount(account)
  })

  return {
    /** The one to pay to; once it has been replaced, the one that they may have paid to. */
    accountId: accounts && seen.accountId,
    replacedAccount: isReplaced ? seen.account : '',
    chooseAccount: seeAccount,
    /** The plan costs so much more than they were asked for, or less. */
    change: plan && seen.amount !== null ? plan.priceAmount - seen.amount : 0,
    /** From now on the plan's price is what they pay. */
    agreeOnPrice: () => see({ amount: plan?.priceAmount ?? null }),
    /** They look at another plan. */
    forgetPrice: () => see({ amount: null }),
    /** They have not paid by the old terms. */
    startAgain() {
      seeAccount(account)
      see({ amount: plan?.priceAmount ?? null })
    },
    /** They have sent it. */
    forget: () => setSeen(nothingSeen),
  }
}

/*
 * Gives subscription paths for three uses: administration under /admin, a merchant's own plan and
 * payment accounts under /merchant, and applying or choosing a plan under /subscriptions. Only the
 * administrative and payment account entries include builders, since the merchant's subscription
 * is addressed without an id.
 */
import { type Id, path } from '@/core/routes/path'

export const adminSubscriptionPolicy = '/admin/subscription-policy'
export const adminSubscriptions = '/admin/subscriptions'
export const adminSubscriptionAccounts = '/admin/subscriptions/accounts'
/**
 * Nested below accounts, so it does not clash with the subscription builders, which place their id
 * directly after subscriptions.
 */
export const adminSubscriptionAccount = (accountId: Id) => path`/admin/subscriptions/accounts/${accountId}`
export const adminSubscriptionsExpiring = '/admin/subscriptions/expiring'
export const adminSubscriptionFeatures = '/admin/subscriptions/features'
export const adminSubscriptionsOverview = '/admin/subscriptions/overview'
export const adminSubscriptionPlans = '/admin/subscriptions/plans'
export const adminSubscriptionPlan = (planId: Id) => path`/admin/subscriptions/plans/${planId}`
/**
 * Takes the subscription's id, not the plan's or account's; the proof and reject paths use the
 * same id.
 */
export const adminSubscriptionApprove = (subscriptionId: Id) => path`/admin/subscriptions/${subscriptionId}/approve`
export const adminSubscriptionProof = (subscriptionId: Id) => path`/admin/subscriptions/${subscriptionId}/proof`
export const adminSubscriptionReject = (subscriptionId: Id) => path`/admin/subscriptions/${subscriptionId}/reject`
export const merchantPaymentAccounts = '/merchant/payment-accounts'
export const merchantPaymentAccount = (accountId: Id) => path`/merchant/payment-accounts/${accountId}`
export const merchantSubscription = '/merchant/subscription'
export const merchantSubscriptionHistory = '/merchant/subscription/history'
export const merchantSubscriptionUpgrade = '/merchant/subscription/upgrade'
export const subscriptionApply = '/subscriptions/apply'
export const subscriptionPlans = '/subscriptions/plans'
export const subscriptionPlatformAccounts = '/subscriptions/platform-accounts'

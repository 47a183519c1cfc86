import type { AuthState } from '@/data/auth/auth-state'

const payingRights = ['manage_finance', 'manage_system', 'finance.manage', 'accounting.manage']

/**
 * Whether the person may refund, pay out and change the policy. The rights are taken as they were granted: through the
 * aliases, whoever may review payments would hold `manage_finance` too.
 */
export const mayPayOut = (state: AuthState) =>
  state.isSuperAdmin || payingRights.some(right => state.permissions.includes(right))

export const mayReviewProofs = (state: AuthState) =>
  mayPayOut(state) || state.permissions.includes('finance.payments.review')

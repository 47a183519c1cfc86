/*
 * Gives the finance paths: fixed strings for ledgers, lists and policies, and builders for
 * decisions on one payment proof, refund or settlement. Each decision is its own path ending, so
 * choosing the builder chooses the outcome.
 */
import { type Id, path } from '@/core/routes/path'

export const financeAccounts = '/finance/accounting/accounts'
export const financeTransactions = '/finance/accounting/financial-transactions'
export const financeJournalEntries = '/finance/accounting/journal-entries'
export const financeMerchantBalances = '/finance/accounting/merchant-balances'
export const financeDashboard = '/finance/dashboard'
export const financePaymentFlowPreview = '/finance/payment-flow-preview'
export const financePaymentPolicy = '/finance/payment-policy'
export const financePaymentProofs = '/finance/payment-proofs'
export const financeApprovePaymentProof = (proofId: Id) => path`/finance/payment-proofs/${proofId}/approve`
export const financeRejectPaymentProof = (proofId: Id) => path`/finance/payment-proofs/${proofId}/reject`
export const financePayments = '/finance/payments'
export const financeRefunds = '/finance/refunds'
export const financeApproveRefund = (refundId: Id) => path`/finance/refunds/${refundId}/approve`
/**
 * Separate from approval: approving refund 5 uses /finance/refunds/5/approve, while recording it
 * as paid back uses /finance/refunds/5/mark-refunded. Settlements follow the same split with
 * approve and mark-paid.
 */
export const financeMarkRefunded = (refundId: Id) => path`/finance/refunds/${refundId}/mark-refunded`
export const financeRejectRefund = (refundId: Id) => path`/finance/refunds/${refundId}/reject`
export const financeSettlementSuggestions = '/finance/settlement-suggestions'
export const financeSettlements = '/finance/settlements'
/**
 * Sits where the settlement builders place an id, but takes none, so it addresses no single
 * settlement.
 */
export const financeSettlementsAutoRun = '/finance/settlements/auto-run'
export const financeApproveSettlement = (settlementId: Id) => path`/finance/settlements/${settlementId}/approve`
export const financeMarkSettlementPaid = (settlementId: Id) => path`/finance/settlements/${settlementId}/mark-paid`

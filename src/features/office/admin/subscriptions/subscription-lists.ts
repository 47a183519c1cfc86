import { counted } from '@/core/format/counted'
import { serverNow } from '@/core/time/server-now'
import { subscriptionIdentity, waitsForVerification } from '@/data/admin/subscriptions/subscription-rows'
import { subscriptionStatusLabel } from '@/data/subscriptions/subscription-labels'
import type { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'

type Row = MerchantSubscriptionModel

export const isRunning = (row: Row) => row.isActive && !row.isExpired
export const endsSoon = (row: Row) => isRunning(row) && row.isExpiringSoon
export const waitsForDecision = (row: Row) => row.isPending && !waitsForVerification(row)

/** Requests whose store or workshop has no running plan: it stands still until the office decides. */
export function standingStill(rows: readonly Row[]): ReadonlySet<Row> {
  const running = new Set(rows.filter(isRunning).map(row => row.organizationId))
  return new Set(rows.filter(row => waitsForDecision(row) && !running.has(row.organizationId)))
}

const isRejected = (row: Row) => row.status === 'REJECTED' || row.status === 'SUSPENDED'
const isOver = (row: Row) => row.status === 'EXPIRED' || row.isExpired

export function stateOf(row: Row) {
  if (isRunning(row)) return 'active'
  if (row.isPending) return 'pending'
  if (isRejected(row)) return 'rejected'
  return isOver(row) ? 'expired' : 'other'
}

const ranks = [(row: Row) => row.isPending, endsSoon, isRunning, isOver, isRejected, () => true]
const rankOf = (row: Row) => ranks.findIndex(holds => holds(row))
const dateOf = (row: Row) => (row.createdAt ?? row.startsAt)?.getTime() ?? 0

/** What needs the office most comes first, and among equals the newest. */
export const sortSubscriptions = (one: Row, other: Row) => rankOf(one) - rankOf(other) || dateOf(other) - dateOf(one)

/** The server's list of what ends soon, brought up to date with the rows, which are read more often. Nearest end first. */
export function expiringAmong(rows: readonly Row[], told: readonly Row[] = []) {
  const expiring = new Map(told.map(row => [subscriptionIdentity(row), row]))
  for (const row of rows) {
    const identity = subscriptionIdentity(row)
    if (endsSoon(row) || expiring.has(identity)) expiring.set(identity, row)
  }
  const endOf = (row: Row) => row.endsAt?.getTime() ?? 0
  return [...expiring.values()].filter(row => !isOver(row)).sort((one, other) => endOf(one) - endOf(other))
}

export const noFilters = { q: '', organizationType: 'ALL', billingPeriod: 'ALL' }

export const passesFilters = (row: Row, { organizationType, billingPeriod }: typeof noFilters) =>
  ['ALL', row.organizationType.toUpperCase()].includes(organizationType) &&
  ['ALL', row.billingPeriod].includes(billingPeriod)

const typeWords: Record<string, string> = { WORKSHOP: 'ورشة workshop garage', MERCHANT: 'تاجر متجر merchant store' }

export const searchFieldsOf = (row: Row) => [
  ...[row.id, row.organizationName, row.organizationId],
  ...[row.organizationType, typeWords[row.organizationType.toUpperCase()]],
  ...[row.planName, row.planCode, row.status, subscriptionStatusLabel(row.status), row.paymentStatus],
  ...[row.billingPeriod, row.billingPeriod === 'YEARLY' ? 'سنوي yearly' : 'شهري monthly'],
  ...[row.senderName, row.senderPhone, row.proofReference, row.reviewNote, row.requestType, row.requestSource],
  ...[row.previousPlanName, row.previousPlanCode, ...row.features, ...row.featureCodes],
]

export function remainingSubscriptionTime(end: Date, now = serverNow()) {
  const minutes = Math.floor((end.getTime() - now.getTime()) / 60_000)
  if (minutes < 0) return 'منتهي'
  if (minutes >= 24 * 60) return counted(Math.floor(minutes / (24 * 60)), 'يوم', 'أيام')
  return minutes >= 60 ? counted(Math.floor(minutes / 60), 'ساعة', 'ساعات') : counted(minutes, 'دقيقة', 'دقائق')
}

import { remembered } from '@/core/search/remembered'
import { addDays } from '@/core/time/aden-time'
import { formatDay } from '@/core/time/dates'
import { serverNow } from '@/core/time/server-now'
import { withinDays } from '@/data/finance/day-range'
import { withoutGrouping } from '@/data/finance/record-reach'
import type { BankAccount } from './accounts/bank-account'
import { isUnpaid } from './payment-labels'
import type { PaymentRecord } from './payment-record'

export const noFilters = {
  q: '',
  status: 'all',
  method: 'all',
  providerType: 'all',
  organizationId: 'all',
  governorate: 'all',
  city: 'all',
  district: 'all',
  branch: 'all',
  from: '',
  to: '',
  /** From so many days back until today. It moves on with the day, while `from` and `to` alone stay. */
  daysBack: '',
}
export type PaymentFilters = typeof noFilters

export const daysUpTo = (today: string, daysBack: string) => ({ from: addDays(today, -Number(daysBack)), to: today })

/** The filters as they are meant today: "today" chosen yesterday is not yesterday. */
export const filtersOn = (today: string, filters: PaymentFilters) =>
  filters.daysBack ? { ...filters, ...daysUpTo(today, filters.daysBack) } : filters

export function buildServerQuery({ q, daysBack: _, ...choices }: PaymentFilters): Record<string, string> {
  const chosen = Object.entries({ ...choices, state: choices.governorate }).filter(([, one]) => one && one !== 'all')
  return { ...(q.trim() && { q: withoutGrouping(q.trim()) }), ...Object.fromEntries(chosen) }
}

const contains = (value: string, chosen: string) =>
  chosen === 'all' || value.toLowerCase().includes(chosen.toLowerCase())

const exactly = ['organizationId', 'governorate', 'city', 'district', 'branch'] as const
type Whereabouts = Record<(typeof exactly)[number] | 'providerType', string>

function placeMatcherOf(filters: PaymentFilters) {
  const chosen = exactly.filter(name => filters[name] !== 'all')
  return (place: Whereabouts) =>
    contains(place.providerType, filters.providerType) && chosen.every(name => filters[name] === place[name])
}

/** Every filter but the search text. */
export function matcherOf(filters: PaymentFilters) {
  const isInRange = withinDays(filters)
  const wantsPaid = /paid/i.test(filters.status) && !isUnpaid(filters.status)
  const hasStatus = remembered(status => contains(status, filters.status) && !(wantsPaid && isUnpaid(status)))
  const hasMethod = remembered(method => contains(method, filters.method))
  const isWithin = placeMatcherOf(filters)
  return (record: PaymentRecord) =>
    hasStatus(record.status) && hasMethod(record.method) && isWithin(record) && isInRange(record.date)
}

/** An automatic run knows only a provider and a period. Under any other filter it also settles those who are not shown. */
export const hidesSomeOfRun = (filters: PaymentFilters) =>
  Object.keys(buildServerQuery({ ...filters, organizationId: 'all', from: '', to: '' })).length > 0

/** Status, method and dates say nothing about an account. */
export const accountMatches = ({ owner, branch }: BankAccount, filters: PaymentFilters) =>
  placeMatcherOf(filters)({ ...owner, branch })

/** The days that a settlement covers: the chosen range; without its first day, the last one's month up to there. */
export function periodOf({ from, to }: PaymentFilters, today = serverNow()) {
  const periodEnd = to || formatDay(today)
  return { periodStart: from || `${periodEnd.slice(0, 8)}01`, periodEnd }
}
export type Period = ReturnType<typeof periodOf>

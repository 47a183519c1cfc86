import { expect, test } from 'vitest'
import { searchFor, searchTextOf } from '@/core/search/row-search'
import { MerchantSubscriptionModel } from '@/data/subscriptions/subscription-models'
import {
  expiringAmong,
  remainingSubscriptionTime,
  searchFieldsOf,
  sortSubscriptions,
  standingStill,
} from './subscription-lists'

const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000)
const row = (id: string, status: string, daysLeft?: number) =>
  MerchantSubscriptionModel.fromMap({ id, status, ends_at: daysLeft && inHours(daysLeft * 24).toISOString() })
const ids = (rows: MerchantSubscriptionModel[]) => rows.map(({ id }) => id).join('')

test('what needs the office comes first', () => {
  const rows = [row('f', 'CANCELLED'), row('e', 'REJECTED'), row('d', 'ACTIVE', -1), row('c', 'ACTIVE', 40)]
  expect(ids([...rows, row('b', 'ACTIVE', 3), row('a', 'PENDING')].sort(sortSubscriptions))).toBe('abcdef')
})

test('a request is urgent when its provider has no plan left', () => {
  const of = (organization_id: string, id: string, status: string, days: number) =>
    MerchantSubscriptionModel.fromMap({
      ...{ id, status, organization_id, request_type: 'UPGRADE' },
      ends_at: inHours(days * 24).toISOString(),
    })
  const rows = [
    of('1', 'a', 'PENDING', 0),
    of('1', 'b', 'ACTIVE', 3),
    of('2', 'c', 'PENDING', 0),
    of('2', 'd', 'ACTIVE', -1),
  ]
  expect(ids([...standingStill(rows)])).toBe('c')
})

test('what ends soon follows the newer rows, nearest end first', () => {
  const told = [row('b', 'ACTIVE', 9), row('x', 'ACTIVE', 2)]
  expect(ids(expiringAmong([row('x', 'EXPIRED', 2), row('a', 'ACTIVE', 5), row('y', 'ACTIVE', 30)], told))).toBe('ab')
})

test.each([
  ['٠٧٧٧١٢٣٤٥٦', true],
  ['برو احمد', true],
  ['ورشه شهري', true],
  ['قيد المراجعة', true],
  ['771275000', false],
  ['سنوي', false],
])('search for %s: %s', (query, found) => {
  const request = MerchantSubscriptionModel.fromMap({
    id: '75',
    organization_name: 'أحمد',
    organization_type: 'workshop',
    plan_name: 'برو',
    sender_phone: '967777123456',
  })
  expect(searchFor(query)?.(searchTextOf(searchFieldsOf(request)))).toBe(found)
})

test.each([
  [53, '2 يوم'],
  [3.8, '3 ساعات'],
  [0.008, '0 دقيقة'],
  [-0.001, 'منتهي'],
])('%s hours left', (hours, text) => expect(remainingSubscriptionTime(inHours(hours))).toBe(text))

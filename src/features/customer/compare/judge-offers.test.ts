import { expect, test } from 'vitest'
import { ListingSummary } from '@/data/marketplace/listing-summary'
import { judgeOffers } from './judge-offers'

const offer = (id: string, price: number, more: object = {}) =>
  ListingSummary.fromMap({ id, price, availableQuantity: 0, ...more })
const judge = (offers: ListingSummary[], currentId: string | null = null) => {
  const { offers: judged, ...picks } = judgeOffers(offers, currentId)
  const ids = Object.entries(picks).map(([name, one]) => [name, one.listing.id])
  return { order: judged.map(({ listing, score }) => [listing.id, score]), ...Object.fromEntries(ids) }
}

test('price, warranty, services and stock make the score', () => {
  expect(judge([offer('c', 200), offer('a', 100), offer('b', 150)]).order).toEqual([
    ['a', 25],
    ['b', 13],
    ['c', 0],
  ])
  const services = { supportsInstallation: true, supportsDelivery: true, supportsPickup: true }
  const full = offer('full', 100, { ...services, warrantyDays: 90, availableQuantity: 11 })
  const some = offer('some', 100, { warrantyDays: 30, availableQuantity: 10 })
  expect(judge([some, full]).order).toEqual([
    ['full', 95],
    ['some', 50],
  ])
})

test('what is paid counts: the sale price, and delivery where it is known', () => {
  const onSale = offer('sale', 300, { salePrice: 90 })
  const delivered = offer('delivered', 80, { deliveryFee: 20, deliveryFeeKnown: true })
  const told = offer('told', 80, { totalCost: 95 })
  expect(judge([delivered, told, onSale]).cheapest).toBe('sale')
  expect(judge([delivered, told]).cheapest).toBe('told')
})

test('the offer that the customer came from leads the list, the best choice may be another', () => {
  const offers = [offer('x', 100, { comparisonScore: 60 }), offer('y', 90, { comparisonScore: 120 }), offer('own', 200)]
  expect(judge(offers, 'own')).toMatchObject({ best: 'y', cheapest: 'y', longestWarranty: 'own', mostStock: 'own' })
  expect(judge(offers, 'own').order).toEqual([
    ['own', 0],
    ['y', 120],
    ['x', 60],
  ])
  const sameScore = [offer('x', 100, { comparisonScore: 60 }), offer('own', 200, { comparisonScore: 60 })]
  expect(judge(sameScore, 'own').best).toBe('own')
})

test('what is sold out is no advice while another can be bought', () => {
  const soldOut = offer('gone', 50, { comparisonScore: 90 })
  expect(judge([soldOut, offer('here', 80, { availableQuantity: 1 })]).best).toBe('here')
  expect(judge([soldOut]).best).toBe('gone')
})

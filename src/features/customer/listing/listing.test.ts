import { QueryClient } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { ListingSummary } from '@/data/marketplace/listing-summary'
import { findKnownListing } from './known-listing'
import { publicSpecifications } from './sections/listing-specifications'

test('an offer is known from the newest list that shows it, however deep', () => {
  const client = new QueryClient()
  const offer = (id: number, price: number) => ListingSummary.fromMap({ id, price })
  const store = (key: string, data: unknown, updatedAt: number) =>
    client.setQueryData(['market', key], data, { updatedAt })
  store('search', { pages: [{ items: [offer(7, 900), offer(8, 100)] }] }, 2000)
  store('home', { latestListings: [offer(7, 500)], context: null }, 1000)
  store('listing', { summary: offer(9, 50), similarListings: [offer(10, 70)] }, 3000)
  expect(findKnownListing(client, '7')?.price).toBe(900)
  expect(findKnownListing(client, '10')?.price).toBe(70)
  expect(findKnownListing(client, '70')).toBeUndefined()
})

test('specifications read as words, and what a store has on its shelves stays out', () => {
  const sent = { Color: 'أسود', made_in: null, 'Stock Level': 9, availableQuantity: 3, 'الكمية المحجوزة': 2 }
  expect(publicSpecifications({ ...sent, oem: true, fits: ['أ', 'ب'], size: { width: 2, sealed: false } })).toEqual([
    ['اللون', 'أسود'],
    ['made in', 'غير محدد'],
    ['oem', 'نعم'],
    ['fits', 'أ، ب'],
    ['size', 'width: 2، sealed: لا'],
  ])
})

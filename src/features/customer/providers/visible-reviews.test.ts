import { expect, test } from 'vitest'
import { readReviews } from '@/data/providers/provider-reviews'
import { type ReviewsView, reviewAge, usualView, visibleReviews } from './visible-reviews'

const { reviews } = readReviews({
  status: 200,
  headers: new Headers(),
  data: [
    { id: 'undated', rating: 5, helpfulCount: 9 },
    { id: 'old', rating: 1, createdAt: '2026-01-01', verifiedPurchase: true },
    { id: 'middle', rating: 4, createdAt: '2026-02-01', helpfulCount: 9 },
    { id: 'new', rating: 1, createdAt: '2026-03-01' },
  ],
})

test.each<[Partial<ReviewsView>, string[]]>([
  [{}, ['new', 'middle', 'old', 'undated']],
  [{ sort: 'lowest' }, ['new', 'old', 'middle', 'undated']],
  [{ sort: 'helpful' }, ['middle', 'undated', 'new', 'old']],
  [{ stars: 1, sort: 'highest' }, ['new', 'old']],
  [{ stars: 1, verifiedOnly: true }, ['old']],
])('reviews as %o', (view, ids) => {
  expect(visibleReviews(reviews, { ...usualView, ...view }).map(({ id }) => id)).toEqual(ids)
})

test.each([
  ['2026-03-01T12:01:00', 'الآن'],
  ['2026-03-01T11:58:30', 'منذ 1 دقيقة'],
  ['2026-02-28T12:00:01', 'منذ 23 ساعة'],
  ['2026-01-31T12:00:00', 'منذ 29 يوم'],
  ['2026-01-30T12:00:00', '2026/01/30'],
])('written at %s', (time, age) => expect(reviewAge(new Date(time), new Date('2026-03-01T12:00:00'))).toBe(age))

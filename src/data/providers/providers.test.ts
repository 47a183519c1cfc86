import { expect, test } from 'vitest'
import { shopper } from '../cart/shopper.fixture'
import { MarketplaceProviderProfile } from './provider-profile'
import { ProviderProfileRepository } from './provider-profile-repository'
import { readReviews, reviewedKind } from './provider-reviews'
import { ProviderReviewsRepository } from './provider-reviews-repository'

const { fallback, fromMap } = MarketplaceProviderProfile
const facts = { id: 'org-21', providerName: 'ورشة', providerTypeLabel: 'ورشة صيانة', serviceLabel: '', cityName: null }

test('a provider and its reviews come from the server', async () => {
  const { api } = shopper()
  const profile = await new ProviderProfileRepository(api).getProviderProfile(fallback(facts))
  expect(profile).toMatchObject({
    id: 'org-21',
    internalId: '21',
    cityName: 'صنعاء',
    supportsDelivery: false,
    capacityPerDay: 14,
  })
  expect(profile.businessHours.slice(4, 6)).toEqual(['الخميس: 08:00 - 18:00', 'الجمعة: مغلق'])
  const { reviews, totalReviews, averageRating } = await new ProviderReviewsRepository(api).load(
    profile.internalId,
    'WORKSHOP',
  )
  expect(reviews).toHaveLength(totalReviews)
  expect(averageRating).toBeGreaterThan(3)
  expect(reviews.map(one => one.verifiedPurchase)).toEqual(
    [...reviews.map(one => one.verifiedPurchase)].sort().reverse(),
  )
})

test('what the server leaves out stays as it was known, but its "no" counts', () => {
  const known = fallback({ ...facts, providerTypeLabel: 'متجر', serviceLabel: 'توصيل وتركيب' })
  expect(known).toMatchObject({ organizationType: 'MERCHANT', supportsDelivery: true, supportsInstallation: true })
  expect(fromMap({}, known)).toEqual({ ...known, providerTypeLabel: 'تاجر', serviceLabel: 'توصيل + تركيب' })
  const told = fromMap(
    {
      organization: { display_name: 'النور', primary_phone: '770' },
      branches: [{ supportsDelivery: false, supports_installation: false, phone: ' ' }],
      business_hours: [{ dayOfWeek: 3, opensAt: '08:00' }, { isClosed: true }],
    },
    known,
  )
  expect(told).toMatchObject({ name: 'النور', phone: '770', supportsDelivery: false, supportsInstallation: false })
  expect(told.businessHours).toEqual(['3', 'يوم عمل: مغلق'])
})

const read = (data: unknown) => readReviews({ status: 200, headers: new Headers(), data })

test('the summary counts reviews that were not sent, and what it lacks follows from those that were', () => {
  const reviews = [
    { rating: 5.7 },
    { rating: 0 },
    { rating: '4.5' },
    { rating: '4', reviewer_name: 'null', isVerifiedPurchase: 'Yes' },
  ]
  expect(read({ data: { reviews, summary: { average: '4.26', total: 30 } } })).toMatchObject({
    averageRating: 4.26,
    totalReviews: 30,
  })
  expect(read({ result: reviews })).toMatchObject({
    reviews: [{ rating: 4, reviewerName: 'عميل برنتوفا', verifiedPurchase: true }, { rating: 5 }],
    averageRating: 4.5,
    totalReviews: 2,
    verifiedCount: 1,
    distribution: { 1: 0, 4: 1, 5: 1 },
  })
  const distribution = { 5: 10, 4: '3', '1 star': 2, 6: 1, x: 9 }
  expect(read({ items: [], meta: { distribution, total: 1 } }).distribution).toEqual({ 5: 10, 4: 3, 1: 2 })
  expect(read('nonsense')).toMatchObject({ reviews: [], totalReviews: 0, averageRating: 0 })
})

test.each([
  ['ورشة صيانة', 'WORKSHOP'],
  ['workshop', 'WORKSHOP'],
  ['منتج', 'PRODUCT'],
  ['', 'MERCHANT'],
])('reviews of "%s" are those of a %s', (type, kind) => expect(reviewedKind(type)).toBe(kind))

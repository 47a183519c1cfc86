import { expect, test } from 'vitest'
import { CatalogCategory, totalChildrenListings } from '../catalog-category'
import { listingImages } from '../listing-images'
import {
  conditionLabel,
  customerAvailabilityLabel,
  customerLocationLabel,
  customerProviderLine,
  distanceLabel,
  priceLabels,
  ratingLabel,
  serviceLabel,
  warrantyLabel,
} from '../listing-labels'
import { isCustomerVisible, ListingSummary, salePercent } from '../listing-summary'
import { cleanDescription } from './listing-description'
import { ListingDetail, preparationLabel } from './listing-detail'

const { fromMap } = ListingSummary

test('an offer is read under both spellings, and from next to nothing', () => {
  expect(
    fromMap({ id: 7, unit_price: '900', sale_price: 800, provider_type: 'workshop', city_name: ' عدن ' }),
  ).toMatchObject({
    id: '7',
    price: 900,
    salePrice: 800,
    providerType: 'WORKSHOP',
    cityName: 'عدن',
  })
  expect(fromMap({})).toMatchObject({
    id: '',
    title: 'عرض',
    price: 0,
    salePrice: null,
    availableQuantity: 1,
    currency: 'YER',
  })
  const listing = fromMap({ id: 7, price: 15000, salePrice: 12000, warrantyDays: 90, supportsDelivery: true })
  expect(fromMap({ ...listing })).toEqual(listing)
})

test.each([
  [warrantyLabel, { warrantyDays: null }, 'بدون ضمان'],
  [warrantyLabel, { warrantyDays: 7 }, '7 أيام ضمان'],
  [warrantyLabel, { warrantyDays: 45 }, '2 شهر ضمان'],
  [warrantyLabel, { warrantyDays: 364 }, '12 شهر ضمان'],
  [warrantyLabel, { warrantyDays: 365 }, '1 سنة ضمان'],
  [customerAvailabilityLabel, { availableQuantity: 0 }, 'غير متوفر حاليًا'],
  [customerAvailabilityLabel, { availableQuantity: 3 }, 'متاح 3 فقط'],
  [customerAvailabilityLabel, { availableQuantity: 4 }, 'متاح 4'],
  [distanceLabel, { distanceKm: 0.35 }, '350 م منك'],
  [distanceLabel, { distance_meters: 2250 }, '2.3 كم منك'],
  [distanceLabel, { distanceKm: 12.6 }, '13 كم منك'],
  [distanceLabel, {}, ''],
  [customerLocationLabel, { branchName: 'عدن', districtName: 'صيرة', cityName: 'عدن' }, 'عدن • صيرة'],
  [customerLocationLabel, {}, 'موقع المزود غير محدد'],
  [
    customerProviderLine,
    { providerName: 'النور', providerType: 'MERCHANT', distanceKm: 5 },
    'النور • متجر • 5.0 كم منك',
  ],
  [ratingLabel, { rating: 4, reviewCount: 12 }, '4.0 (12)'],
  [ratingLabel, {}, 'دون تقييمات'],
  [conditionLabel, { condition: 'used' }, 'مستعملة'],
  [conditionLabel, { qualityLevel: 'ممتازة' }, 'ممتازة'],
  [serviceLabel, { supportsInstallation: true }, 'تركيب متاح'],
  [serviceLabel, { supportsPickup: true }, 'استلام من الفرع'],
])('%o says of %o: %s', (label, map, said) => expect(label(fromMap(map))).toBe(said))

test('the customer sees what they pay, and the old price only when it was higher', () => {
  const prices = (price: number, salePrice: number | null) => {
    const listing = fromMap({ price, salePrice })
    return [...Object.values(priceLabels(listing)), salePercent(listing)]
  }
  expect(prices(200, 150)).toEqual(['150 YER', '200 YER', 25])
  expect(prices(200, null)).toEqual(['200 YER', null, 0])
  expect(prices(150, 150)).toEqual(['150 YER', null, 0])
})

test.each([
  [{ id: 1 }, true],
  [{}, false],
  [{ id: 1, status: ' archived' }, false],
  [{ id: 1, approvalStatus: 'REJECTED' }, false],
  [{ id: 1, availableQuantity: 0 }, false],
])('customers see %o: %s', (map, visible) => expect(isCustomerVisible(fromMap(map))).toBe(visible))

const photo = 'data:image/png;base64,iVBORw0KGgo='
const block = `[[DUDEZEZU_RAVAVEZ_UVEZER_UDED64:["${photo.replace('/', '\\/')}"]]]`
const row = (url: string, own = {}) => ({ url, ...own })
test.each([
  [{ imageUrl: '/a.png', imageUrls: ['/a.png', 'b.png', '/c.png'] }, ['/a.png', '/c.png']],
  [
    { media: [row('/a', { sortOrder: 2 }), row('/b', { sortOrder: 1, isPrimary: true }), row('/c', { sortOrder: 1 })] },
    ['/b', '/c', '/a'],
  ],
  [{ media: [row('/a'), row('/b')] }, ['/b', '/a']],
  [{ media: [row('/a', { createdAt: '2024-01-01' }), row('/b', { createdAt: '2024-02-01' })] }, ['/b', '/a']],
  [{ imageUrl: '/own', product: { media: [row('/product')] } }, ['/product', '/own']],
  [{ description: `فلتر زيت ${block}`, metadata: { picture: photo } }, [photo]],
])('the pictures of %o', (map, images) => {
  expect(listingImages(map)).toEqual(images)
  expect(fromMap(map).imageUrl).toBe(images[0])
})

test.each([
  [`فلتر زيت ${block}`, 'فلتر زيت'],
  [`فلتر ${photo} أصلي`, 'فلتر أصلي'],
  ['فلتر زيت أصلي /api/v1/files/uploaded-files/ab12/view', 'فلتر زيت أصلي'],
  ['["https://shop.example/files/uploaded-files/1/view"] فلتر هواء، جديد', 'فلتر هواء، جديد'],
  ['  زيت 5W-30\n- أصلي -', 'زيت 5W-30 - أصلي'],
  [null, ''],
])('%s reads: %s', (written, shown) => expect(cleanDescription(written)).toBe(shown))

test('the page of an offer stands on whatever came', () => {
  const bare = ListingDetail.fromMap({ id: 1, price: 500, compatibilityResult: { status: ' ' } })
  expect(bare).toMatchObject({ compatibilityResult: null, costSummary: { itemSubtotal: 500, deliveryFeeKnown: false } })
  const times = [0, 45, 61].map(preparationMinutes => preparationLabel({ ...bare.deliveryInfo, preparationMinutes }))
  expect(times).toEqual(['حسب توفر المزود', '45 دقيقة تجهيز', '2 ساعة تجهيز تقريبًا'])
})

test('a category counts its own offers and those right below it', () => {
  const child = { listingCount: 3, children: [{ listingCount: 50 }] }
  const category = CatalogCategory.fromMap({ id: 5, name_ar: 'فلاتر', listing_count: 2, children: [child, 'x'] })
  expect(totalChildrenListings(category)).toBe(5)
  expect(category).toMatchObject({ id: '5', name: 'فلاتر', group: 'عام', hasCompatibleListings: true })
})

import { expect, test } from 'vitest'
import { isCreatedListing } from './listing-bodies'
import { MerchantListingModel } from './merchant-listing'

test.each([
  [{ id: 7 }, { id: '7', title: 'عرض', currency: 'YER', minOrderQuantity: 1, supportsPickup: true, imageUrl: null }],
  [
    { title: '', stock: '1.5', sale_price: ' ', supportsDelivery: 'Yes', supports_pickup: 'no' },
    { title: '', availableQuantity: 0, salePrice: null, supportsDelivery: true, supportsPickup: false },
  ],
  [
    { branch: { id: ' 4 ', public_id: 4 }, product: { oem_number: 'AB-1', category: { id: 8 } } },
    { branchScopeIds: ['4'], partNumber: 'AB-1', categoryId: '8' },
  ],
  [{ description: 'فلتر أصلي /api/v1/files/uploaded-files/ab/view' }, { description: 'فلتر أصلي' }],
  [{ media: [{ url: '/a', isPrimary: true }, { url: '/b' }, { url: '/c' }] }, { imageUrls: ['/a', '/c', '/b'] }],
  [
    {
      compatibilities: [
        { makeName: 'كيا', modelName: 'ريو', yearFrom: 2012, yearTo: 2017 },
        { make: { nameAr: 'نيسان' } },
      ],
    },
    { compatibilityText: 'كيا ريو 2012-2017، نيسان' },
  ],
  [
    { status: 'ACTIVE', approvalStatus: 'APPROVED', stock: 3, reservedStock: 3 },
    { isSellableNow: false, needsStockAttention: true },
  ],
  [
    { status: ' archived', approvalStatus: 'approved', stock: 2 },
    { isRestorableArchived: true, needsStockAttention: false },
  ],
])('reads %j', (map, read) => expect(MerchantListingModel.fromMap(map)).toMatchObject(read))

test('an older twin is not taken for the listing that is being created', () => {
  const twin = MerchantListingModel.fromMap({
    title: 'فلتر',
    sku: 'ab-1',
    branchId: 4,
    createdAt: '2026-05-01T10:00:00Z',
  })
  const isIt = (since: string, branchId = 'all') =>
    isCreatedListing(twin, {
      name: 'فلتر ',
      partNumber: 'AB-1',
      branchId,
      productId: '9',
      twinIds: [],
      since: Date.parse(since),
    })
  expect([isIt('2026-05-01T09:59:00Z'), isIt('2026-05-01T10:01:00Z'), isIt('2026-05-01T09:59:00Z', '5')]).toEqual([
    true,
    false,
    false,
  ])
})

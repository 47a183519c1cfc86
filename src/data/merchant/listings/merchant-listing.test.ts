import { expect, test } from 'vitest'
import { MovedOn } from '@/core/saving/until-answered'
import { changesTo, hasTakenChanges, offersProduct } from './listing-bodies'
import { type MerchantListingModel as Listing, MerchantListingModel } from './merchant-listing'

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

test.each([
  [{ productId: 9, sku: '' }, true],
  [{ productId: 8 }, false],
  [{ sku: 'ab-1' }, true],
  [{ sku: '' }, false],
])('listing %j offers the product: %s', (own, expected) => {
  const listing = MerchantListingModel.fromMap({ id: 3, title: 'فلتر', ...own })
  expect(offersProduct(listing, '9', { name: 'فلتر', partNumber: 'AB-1' })).toBe(expected)
})

test.each([
  [{}, false],
  [{ unitPrice: 200, availableQuantity: 50 }, true],
  [{ unitPrice: 200, availableQuantity: 48 }, true],
  [{ unitPrice: 200, availableQuantity: 19 }, 'moved on'],
  [{ unitPrice: 300 }, 'moved on'],
  [{ unitPrice: 100, availableQuantity: 50 }, false],
  [{ unitPrice: 200, availableQuantity: 50, title: 'سير' }, true],
])('a listing that now has %j has taken the new price and the new stock: %s', (own, expected) => {
  const listing = { id: 3, title: 'فلتر', unitPrice: 100, availableQuantity: 20 }
  const [before, now] = [listing, { ...listing, ...own }].map(MerchantListingModel.fromMap) as [Listing, Listing]
  const update = { ...before, description: '', branchId: '', cityId: null, unitPrice: 200, availableQuantity: 50 }
  const changes = changesTo(before, update)
  expect(changes).toEqual({ unitPrice: 200, availableQuantity: 50 })
  const ask = () => hasTakenChanges(now, before, changes, update)
  if (expected === 'moved on') expect(ask).toThrow(MovedOn)
  else expect(ask()).toBe(expected)
})

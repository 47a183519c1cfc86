import { expect, test } from 'vitest'
import { MerchantBranchModel } from '@/data/organizations/models/branch'
import { testMarket } from '@/data/sandbox.fixture'
import { MerchantListingModel } from '../listings/merchant-listing'
import { MerchantOrderModel } from '../orders/merchant-order'
import { MerchantBranchOperationsSnapshot } from './branch-operations'
import { duplicateBranchMessage } from './branch-rules'

const branch = MerchantBranchModel.fromMap

test('listings and orders count once for their branch, however they name it', () => {
  const listings = [
    { id: 1, branchId: 12, branchName: 'فرع إب', availableQuantity: 5 },
    { id: 2, branchPublicId: 'br-a', availableQuantity: 6 },
    { id: 4, branchId: 12, availableQuantity: 0, status: 'ARCHIVED' },
    { id: 3, branchId: 13, availableQuantity: 1 },
  ]
  const orders = [
    { id: 1, branchId: 12, branchName: 'فرع إب', status: ' delivered ' },
    { id: 2, branchName: 'فرع اب' },
    { id: 3, items: [{ listingId: 2 }] },
    { id: 4, items: [{ listingId: 3 }] },
  ]
  const snapshot = MerchantBranchOperationsSnapshot.build(
    listings.map(MerchantListingModel.fromMap),
    orders.map(MerchantOrderModel.fromMap),
  )
  const own = { id: 12, publicId: 'br-a', name: 'فرع إب' }
  expect(snapshot.resolve(branch(own))).toEqual({
    productsCount: 3,
    ordersCount: 3,
    openOrdersCount: 2,
    inventoryQuantity: 11,
    lowStockCount: 1,
  })
  expect(snapshot.resolve(branch({ ...own, products_count: 40 })).productsCount).toBe(40)
})

test('an order with parts of two branches waits in both, and counts once for the store', () => {
  const branches = [branch({ id: 1, name: 'أ' }), branch({ id: 2, name: 'ب' })]
  const orders = [
    { id: 1, status: 'PENDING', items: [{ branchId: 1 }, { branchId: 2 }] },
    { id: 2, status: 'PENDING', branchId: 2 },
    { id: 3, status: 'COMPLETED', branchId: 2 },
  ]
  const snapshot = MerchantBranchOperationsSnapshot.build([], orders.map(MerchantOrderModel.fromMap))
  expect(branches.map(one => snapshot.resolve(one).openOrdersCount)).toEqual([1, 2])
  expect(snapshot.openOrdersOf(branches)).toHaveLength(2)
})

test.each([
  [' فرع   Aden ', '', 'اسم الفرع موجود'],
  ['فرع aden', '777000222', 'هذا الفرع موجود'],
  ['فرع aden', '777000111', 'رقم هاتف الفرع'],
  ['فرع جديد', '', null],
])('a branch %j with the phone %j', (branchName, phone, message) => {
  const others = [
    { name: 'فرع تعز', phone: '777-000-111' },
    { name: 'فرع ADEN', phone: '777000222' },
    { name: 'بلا هاتف' },
  ]
  expect(duplicateBranchMessage({ branchName, phone }, others.map(branch))).toEqual(
    message && expect.stringContaining(message),
  )
})

test.each([
  ['/organizations/11', 'isVacationMode', 'STORE_ON_VACATION'],
  ['/organizations/11/branches/111/closure', 'temporarilyClosed', 'BRANCH_CLOSED'],
])('PATCH %s takes the parts out of the search and the checkout until it is undone', async (path, flag, code) => {
  const market = testMarket()
  const [owner, customer] = [await market.signIn('+967733000003'), await market.signIn('+967711000002')]
  await customer.call('POST', '/cart/items', { listingId: 101, quantity: 1 })
  const standing = async () => [
    JSON.stringify((await customer.call('GET', '/listings?limit=100')).body).includes('"id":101,'),
    (await customer.call('POST', '/checkout/preview', { fulfillmentMethod: 'PICKUP' })).code,
  ]
  await owner.call('PATCH', path, { [flag]: true })
  expect(await standing()).toEqual([false, code])
  await owner.call('PATCH', path, { [flag]: false })
  expect(await standing()).toEqual([true, undefined])
})

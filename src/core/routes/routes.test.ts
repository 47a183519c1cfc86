import { expect, test } from 'vitest'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { RouteNames } from './route-names'

test('an identifier is one segment of the path, whatever it holds', () => {
  expect(ApiEndpoints.organizationBranch(7, 'a/b?c=%2e#ش')).toBe('/organizations/7/branches/a%2Fb%3Fc%3D%252e%23%D8%B4')
  expect(ApiEndpoints.merchantReviewReply('product', ' 5 ')).toBe('/merchant/reviews/product/%205%20/replies')
  expect(RouteNames.editVehicle('1/../2')).toBe('/vehicles/1%2F..%2F2/edit')
  expect(RouteNames.orderDetails(15)).toBe('/orders/15')
})

test.each(['.', '..'])('"%s" is no identifier: it would lead to another resource', id => {
  expect(() => ApiEndpoints.meSession(id)).toThrow()
  expect(() => ApiEndpoints.organizationBranch(7, id)).toThrow()
  expect(() => RouteNames.paymentStatus(id)).toThrow()
})

test('parts that may be missing leave nothing behind', () => {
  expect(ApiEndpoints.myVehicleListingCompatibility(3, '')).toBe('/me/vehicles/3/listing-compatibility')
  expect(ApiEndpoints.myVehicleListingCompatibility(3, 9)).toBe('/me/vehicles/3/listing-compatibility/9')
  expect(RouteNames.merchantOrdersForBranch('7', '  ')).toBe('/merchant/orders?branchId=7')
  expect(RouteNames.merchantOrdersForBranch('', ' فرع عدن ')).toBe(
    '/merchant/orders?branchId=&branchName=%D9%81%D8%B1%D8%B9+%D8%B9%D8%AF%D9%86',
  )
})

import { expect, test } from 'vitest'
import { ApiException } from '@/core/http/api-exception'
import { CheckoutPreviewModel } from '@/data/cart/checkout/checkout-models'
import type { CheckoutChoice } from '@/data/cart/checkout/checkout-repository'
import { CustomerAddressModel } from '@/data/profile/customer-address'
import type { Fulfillments } from './fulfillment'
import { isDeliverable, priceCart } from './price-cart'

const [pickupOnly, deliveryOnly] = [
  { id: 71, supports_delivery: false },
  { id: 72, supports_pickup: false, supports_delivery: true },
]

/** A server that sells from these branches, and quotes what it was asked for. */
async function price(branches: object[], fulfillments: Fulfillments, hasAddress: boolean) {
  const asked: CheckoutChoice[] = []
  const { fulfillments: priced } = await priceCart(
    async choice => {
      asked.push(choice)
      const [selection] = choice.providerSelections
      const merchant = {
        organization_id: 7,
        selected_branch_id: selection?.branchId ?? 71,
        fulfillment_method: selection?.fulfillmentMethod ?? 'PICKUP',
        eligible_branches: branches,
      }
      return CheckoutPreviewModel.fromMap({ merchants: [merchant] })
    },
    { merchants: [], fulfillments, address: null, hasAddress, cityId: null, districtId: null, couponCode: null },
  )
  return { priced: priced[7], requests: asked.length }
}

test.each<[string, object[], Fulfillments, boolean, object, number]>([
  [
    'a branch that is gone is replaced',
    [pickupOnly],
    { 7: { branchId: '9', mode: 'delivery' } },
    true,
    { branchId: '71', mode: 'pickup' },
    1,
  ],
  [
    'the chosen branch is asked for once more',
    [pickupOnly, deliveryOnly],
    { 7: { branchId: '72', mode: 'delivery' } },
    true,
    { branchId: '72', mode: 'delivery' },
    2,
  ],
  [
    'who only delivers is not fetched from',
    [{ ...deliveryOnly, id: 71 }],
    {},
    true,
    { branchId: '71', mode: 'delivery' },
    2,
  ],
  [
    'who only delivers waits for an address',
    [{ ...deliveryOnly, id: 71 }],
    {},
    false,
    { branchId: '71', mode: 'delivery' },
    1,
  ],
])('%s', async (_what, branches, fulfillments, hasAddress, priced, requests) => {
  expect(await price(branches, fulfillments, hasAddress)).toEqual({ priced, requests })
})

test('a store that delivers no longer leaves the delivery of the other as it was', async () => {
  const merchants = (modes: Record<number, string>) =>
    [7, 8].map(id => ({
      organization_id: id,
      selected_branch_id: id * 10,
      fulfillment_method: modes[id] ?? 'PICKUP',
      eligible_branches: [{ id: id * 10, supports_delivery: id === 8 }],
    }))
  const { fulfillments } = await priceCart(
    async ({ providerSelections }) => {
      const modes = Object.fromEntries(providerSelections.map(one => [one.organizationId, one.fulfillmentMethod]))
      if (modes[7] === 'DELIVERY') throw new ApiException('BRANCH_DELIVERY_NOT_SUPPORTED', { statusCode: 400 })
      return CheckoutPreviewModel.fromMap({ merchants: merchants(modes) })
    },
    {
      merchants: CheckoutPreviewModel.fromMap({ merchants: merchants({}) }).merchants,
      fulfillments: { 7: { branchId: '70', mode: 'delivery' }, 8: { branchId: '80', mode: 'delivery' } },
      ...{ address: null, hasAddress: true, cityId: null, districtId: null, couponCode: null },
    },
  )
  expect(fulfillments).toEqual({ 7: { branchId: '70', mode: 'pickup' }, 8: { branchId: '80', mode: 'delivery' } })
})

test.each([
  [{ latitude: 15, longitude: 44, city_id: 1, is_delivery_available: false }, true],
  [{ latitude: 15, longitude: 44, is_delivery_available: true }, true],
  [{ latitude: 15, longitude: 44, is_delivery_available: false }, false],
  [{ latitude: 15, city_id: 1, is_delivery_available: true }, false],
])('parts can be delivered to %j: %s', (address, isPossible) => {
  expect(isDeliverable(CustomerAddressModel.fromApi({ id: 1, ...address }))).toBe(isPossible)
})

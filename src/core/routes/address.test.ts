import { expect, expectTypeOf, test } from 'vitest'
import { type Address, addressOf, checkedAddress } from './address'

test('parameters are one segment each, and what is left over and not empty is the query', () => {
  const address = addressOf('/merchant/orders/:id', { id: 'a/:b', tab: 'x&y', page: 0, q: ' ', branch: null })
  expect(address).toBe('/merchant/orders/a%2F%3Ab?tab=x%26y&page=0')
})

test.each(['//evil.test', '/\\evil.test', '/\t/evil.test', 'https://evil.test', 'javascript:1', '', null])(
  '%j is no address of the app',
  text => expect(checkedAddress(text)).toBeNull(),
)

test('a typo, an unfilled parameter and unchecked text do not compile', () => {
  expectTypeOf<'/merchant/orders?status=new'>().toExtend<Address>()
  expectTypeOf<'/merchant/order'>().not.toExtend<Address>()
  expectTypeOf<'/merchant/orders/:id'>().not.toExtend<Address>()
  expectTypeOf<string>().not.toExtend<Address>()
})

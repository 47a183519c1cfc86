import { expect, test } from 'vitest'
import { keepEqual } from './keep-equal'

class Order {
  constructor(
    readonly id: string,
    readonly status: string,
    readonly at = new Date(5),
  ) {}
}

test('models that did not change keep their identity, changed ones do not', () => {
  const old = [new Order('1', 'NEW'), new Order('2', 'NEW')]
  const now = keepEqual(old, [new Order('1', 'NEW'), new Order('2', 'PAID')]) as Order[]
  expect(now[0]).toBe(old[0])
  expect(now[1]).not.toBe(old[1])
  expect(now[1]?.status).toBe('PAID')
  expect(keepEqual(old, [new Order('1', 'NEW'), new Order('2', 'NEW')])).toBe(old)
})

test('a list that grew or shrank is a new list', () => {
  const old = [1, 2]
  expect(keepEqual(old, [1, 2, 3])).toEqual([1, 2, 3])
  expect(keepEqual(old, [1])).toEqual([1])
  expect(keepEqual({ a: 1, b: 2 }, { a: 1 })).toEqual({ a: 1 })
  expect(keepEqual({ a: undefined }, { b: undefined })).toEqual({ b: undefined })
})

test('plain objects share their unchanged parts', () => {
  const old = { orders: [new Order('1', 'NEW')], total: 1 }
  const now = keepEqual(old, { orders: [new Order('1', 'NEW')], total: 2 }) as typeof old
  expect(now.total).toBe(2)
  expect(now.orders).toBe(old.orders)
})

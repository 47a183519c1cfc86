import { expect, test } from 'vitest'
import { testMarket } from '@/data/sandbox.fixture'
import { WorkshopInventoryRepository } from './inventory-repository'
import type { MovementType } from './stock-item'

async function stockroom() {
  const client = await testMarket().signIn('workshopOwner')
  const stock = new WorkshopInventoryRepository(client.api)
  async function move(type: MovementType, quantity: number, orderId?: string, seen?: number) {
    const order = orderId ? { id: orderId, code: `MO-${orderId}` } : undefined
    await stock.createInventoryMovement('4', { type, quantity, order, unitCost: 0, note: '' }, seen)
    return (await stock.inventoryItem('4')).balance
  }
  return { ...client, stock, move }
}

test('every kind of movement changes the balance, and only an empty item is deleted', async () => {
  const { stock, move } = await stockroom()
  expect(await move('RECEIPT', 5)).toBe(35)
  expect(await move('ISSUE', 3, '501')).toBe(32)
  await expect(move('RETURN', 4, '501')).rejects.toMatchObject({ statusCode: 409 })
  expect(await move('RETURN', 1, '501')).toBe(33)
  expect(await move('DAMAGED', 2)).toBe(31)
  await expect(stock.deleteInventoryItem('4')).rejects.toMatchObject({ statusCode: 409 })
  expect(await move('ADJUSTMENT', 0)).toBe(0)
  await stock.deleteInventoryItem('4')
  expect((await stock.inventory('211', ' ')).summary.products).toBe(3)
})

test('a transfer that ends in a 504 is read back as done', async () => {
  const { stock, control, api } = await stockroom()
  const item = await stock.inventoryItem('4')
  await control({ failAfterWrite: { path: '/workshop/inventory/*/transfer', status: 504 } })
  await api.once(() => stock.transferInventory(item.id, { targetBranchId: '212', quantity: 4, note: '' }))
  expect((await stock.inventory('', item.sku)).items.map(one => [one.branchId, one.balance])).toEqual([
    ['212', 4],
    ['211', 26],
  ])
})

test('an equal movement whose answer is lost is a second one, also when the first is a colleague’s', async () => {
  const { stock, control, api, call, move } = await stockroom()
  const path = '/workshop/inventory/4/movements'
  const receive = () => api.once(() => move('RECEIPT', 5), { waitOut: async () => 'confirmed' })
  await control({ failAfterWrite: { path, status: 504 } })
  expect(await receive()).toBe(35)
  await control({ fail: { path, status: 504 } })
  expect(await receive()).toBe(40)

  const whileAColleague = (movement: object) => ({
    async waitOut() {
      await call('POST', path, movement)
      return 'confirmed' as const
    },
  })
  const toOrder = whileAColleague({ type: 'ISSUE', quantity: 2, serviceOrderId: '501' })
  await control({ fail: { path, status: 504 } })
  expect(await api.once(() => move('DAMAGED', 2), toOrder)).toBe(36)

  await control({ fail: { path, status: 504 } })
  expect(await api.once(() => move('ISSUE', 2, '502'), toOrder)).toBe(32)

  await control({ fail: { path, status: 504 } })
  const count = () => move('ADJUSTMENT', 41, undefined, 32)
  const counted = api.once(count, whileAColleague({ type: 'RECEIPT', quantity: 2 }))
  await expect(counted).rejects.toThrow('تغيّر الرصيد من 32 إلى 34')
  // Not only after a lost answer: what was on the shelf when they counted decides.
  await expect(count()).rejects.toThrow('تغيّر الرصيد من 32 إلى 34')
  expect((await stock.inventoryItem('4')).balance).toBe(34)
})

import { describe, expect, test } from 'vitest'
import { signedInAs, type Who } from '@/data/sandbox.fixture'
import { ListingReads } from '../listings/listing-reads'
import { MerchantListingModel } from '../listings/merchant-listing'
import { MerchantInventoryItem, MerchantInventoryMovement } from './inventory-models'
import { MerchantInventoryRepository } from './inventory-repository'
import { describeMovement, movementSignature } from './movement-labels'
import { branchOptions, expiryStatus, passesStockFilter, stockAlerts, transferDestinations } from './stock-rules'
import { belowReserved, StockWriter } from './stock-writer'

const [withLine, withoutLine] = ['110', '201']

async function stockOf(id: string, who: Who = 'merchantOwner') {
  const client = await signedInAs(who)
  const [inventory, listings] = [new MerchantInventoryRepository(client.api), new ListingReads(client.api)]
  const listing = await listings.getMerchantListingDetails(id)
  const { items, recentMovements } = await inventory.getMerchantInventory()
  const line = items.find(one => one.listingId === id)
  const writer = new StockWriter(inventory, listings, listing, { line, movements: recentMovements })
  const moved = async () => (await listings.getMerchantListingDetails(id)).availableQuantity - listing.availableQuantity
  return { ...client, inventory, listings, listing, writer, moved }
}

describe('changing stock', () => {
  test('a movement names who made it, and keeps its note', async () => {
    const { writer, inventory, listing } = await stockOf(withLine, 'storeKeeper')
    await writer.adjust('DAMAGED', 2, ' كسر ')
    const [newest] = (await inventory.getMerchantInventory({ branchId: listing.branchPublicId })).recentMovements
    expect(newest).toMatchObject({ movementType: 'DAMAGED', note: 'كسر', afterQuantity: listing.availableQuantity - 2 })
    expect(newest?.actorName).not.toBe('النظام')
  })

  test('without a stock line the new total counts from the stock as it is now', async () => {
    const { writer, inventory, listing, moved } = await stockOf(withoutLine)
    await inventory.setListingInventoryQuantity(withoutLine, 6)
    expect(await writer.adjust('IN', 5, '')).toBe(movementSignature(listing.title, 6, 11))
    await expect(writer.adjust('OUT', 12, '')).rejects.toThrow(belowReserved)
    expect(await moved()).toBe(11 - 30)
  })

  const adjusting = { path: '/merchant/organizations/11/inventory/adjust', status: 504 }
  const setting = { path: '/merchant/listings/201', method: 'PATCH', status: 504 }
  test.each([
    ['carried out', withLine, { failAfterWrite: adjusting }],
    ['not carried out', withLine, { fail: adjusting }],
    ['carried out', withoutLine, { failAfterWrite: setting }],
    ['not carried out', withoutLine, { fail: setting }],
  ])('a 504, %s, of listing %s: five come in once, and what is sold meanwhile stays sold', async (_, id, order) => {
    const { api, call, control, writer, moved, inventory, listings } = await stockOf(id)
    await control(order)
    // One is sold between the lost answer and the first look at what the server has.
    let looks = 0
    const look =
      <Asked extends unknown[], Found>(read: (...asked: Asked) => Promise<Found>) =>
      async (...asked: Asked) => {
        looks += 1
        if (looks === 2) await call('POST', adjusting.path, { listingId: id, type: 'OUT', quantity: 1 })
        return read(...asked)
      }
    listings.getMerchantListingDetails = look(listings.getMerchantListingDetails.bind(listings))
    inventory.getMerchantInventory = look(inventory.getMerchantInventory.bind(inventory))

    await api.once(() => writer.adjust('IN', 5, ''), { waitOut: async () => 'confirmed' })
    expect(await moved()).toBe(4)
  })

  test('a transfer moves parts once, however its answer is lost', async () => {
    const { api, control, writer, moved } = await stockOf(withLine)
    const press = () => api.once(() => writer.transfer('113', 3, ''), { waitOut: async () => 'confirmed' })
    const gatewayTimeout = { path: '/merchant/organizations/11/inventory/transfer', status: 504 }
    await control({ failAfterWrite: gatewayTimeout })
    await press()
    expect(await moved()).toBe(-3)
    await control({ fail: gatewayTimeout })
    await press()
    expect(await moved()).toBe(-6)
  })

  test("a colleague's equal movement is not taken for one that never arrived", async () => {
    const { api, call, control, writer, moved } = await stockOf(withLine)
    await call('POST', adjusting.path, { listingId: withLine, type: 'IN', quantity: 5 })
    await control({ fail: adjusting })
    await api.once(() => writer.adjust('IN', 5, ''), { waitOut: async () => 'confirmed' })
    expect(await moved()).toBe(10)
  })

  test('what never arrived is not taken for an old equal movement, nor for the same part in another branch', async () => {
    const { api, call, control, listings, inventory } = await stockOf(withLine)
    const [id, twin] = ['101', '102']
    const move = (listingId: string, quantity: number) =>
      call('POST', adjusting.path, { listingId, type: 'IN', quantity })
    await move(id, 5)
    for (let n = 0; n < 200; n++) await move(twin, 1)
    const { items, recentMovements: movements } = await inventory.getMerchantInventory()
    const now = await listings.getMerchantListingDetails(id)
    const writer = new StockWriter(inventory, listings, now, {
      line: items.find(one => one.listingId === id),
      movements,
    })
    await move(twin, 5)
    await control({ fail: adjusting })
    await api.once(() => writer.adjust('IN', 5, ''), { waitOut: async () => 'confirmed' })
    expect((await listings.getMerchantListingDetails(id)).availableQuantity).toBe(now.availableQuantity + 5)
  })

  test('a count that never arrived does not bring back what was sold since', async () => {
    const { api, call, control, writer, moved, listing } = await stockOf(withoutLine)
    const waitOut = async () => {
      await call('POST', adjusting.path, { listingId: withoutLine, type: 'OUT', quantity: 2 })
      return 'waited' as const
    }
    await control({ fail: setting })
    await expect(api.once(() => writer.count(listing.availableQuantity + 1), { waitOut })).rejects.toThrow(
      'تغيّرت الكمية',
    )
    expect(await moved()).toBe(-2)
  })

  test('a count does not bring back what a colleague issued since the page showed the stock', async () => {
    const { call, writer, moved, listing } = await stockOf(withoutLine)
    await call('POST', adjusting.path, { listingId: withoutLine, type: 'OUT', quantity: 2 })
    await expect(writer.count(listing.availableQuantity)).rejects.toThrow(`وأصبحت ${listing.availableQuantity - 2}`)
    expect(await moved()).toBe(-2)
    await writer.count(listing.availableQuantity - 3)
    expect(await moved()).toBe(-3)
  })

  test('who may only look is refused', async () => {
    const { inventory } = await stockOf('101', 'merchantViewer')
    const organizationId = await inventory.requireMerchantOrganizationId()
    const change = { organizationId, inventoryId: '', listingId: '101', type: 'IN', quantity: 1, note: '' } as const
    await expect(inventory.updateInventoryQuantity(change)).rejects.toMatchObject({ statusCode: 403 })
    await expect(inventory.getMerchantInventory({ branchId: '112' })).rejects.toMatchObject({ statusCode: 403 })
  })
})

test.each([
  [{ currentStock: 10, reservedQuantity: 3 }, 7, 'available'],
  [{ currentStock: 10, availableQuantity: null }, 0, 'out_of_stock'],
  [{ available_quantity: 5, reorder_level: 5, status: 'ACTIVE' }, 5, 'low_stock'],
  [{ availableQuantity: 100, status: 'low' }, 100, 'low_stock'],
  [{ availableQuantity: 0, status: 'ARCHIVED' }, 0, 'archived'],
])('stock line %j', (map, availableQuantity, status) =>
  expect(MerchantInventoryItem.fromMap(map)).toMatchObject({ availableQuantity, status }),
)

test.each([
  [
    { type: 'OUT', quantity: 3, beforeQuantity: 10, afterQuantity: 7 },
    { label: 'صرف', change: -3, performer: 'النظام' },
  ],
  [
    { type: ' adjustment ', note: 'Stock adjusted' },
    { label: 'تسوية جرد', note: 'تمت تسوية المخزون' },
  ],
  [
    { quantity: -1, referenceType: 'order_return', referenceId: ' 552 ' },
    { label: 'بيع / طلب مكتمل', reference: 'طلب رقم 552' },
  ],
  [
    { type: 'IN', note: 'مورد مختلف', createdBy: 17 },
    { label: 'إضافة كمية', performer: 'النظام' },
  ],
  [{ type: 'IN', quantity: 12, note: 'بدل التالف من الوكيل' }, { label: 'إضافة كمية' }],
  [
    { type: 'OUT', note: 'تلف', performedByName: ' ', performedBy: { name: ' Ali ' } },
    { label: 'تالف', performer: 'Ali' },
  ],
  [
    { title: 'Brake pad ', before_quantity: 10, after_quantity: 8 },
    { label: 'تالف', note: 'كسر' },
  ],
])('movement %j', (map, words) => {
  const notes = { damageNotes: new Map([['brake pad:10:8', 'كسر']]), stocktakeNotes: new Map() }
  expect(describeMovement(MerchantInventoryMovement.fromMap(map), notes)).toMatchObject(words)
})

const listing = MerchantListingModel.fromMap

test('a branch is one option by either identifier, and never the destination of its own parts', async () => {
  const branches = [
    { id: '1', publicId: 'br-a', branchName: 'أ' },
    { id: '2', publicId: 'br-b', branchName: 'ب' },
  ]
  const options = branchOptions(branches, [listing({ branchId: 1 }), listing({ branchId: 9 }), listing({})])
  expect(options.map(one => one.value)).toEqual(['br-a', 'br-b', '9', 'unlinked'])
  expect(transferDestinations(options, listing({ branchId: 1 })).map(one => one.value)).toEqual(['br-b', '9'])
})

test.each([
  ['2026-03-04', 'expired'],
  ['2026-03-05', 'expiringSoon'],
  ['2026-04-04', 'expiringSoon'],
  ['2026-04-05', 'none'],
])('expiry on %s, late on the 5th of March', (expiryDate, status) =>
  expect(expiryStatus(listing({ expiryDate }), new Date(2026, 2, 5, 23))).toBe(status),
)

test('the filter uses the stock line’s threshold; expired parts come first among the alerts', () => {
  const eight = listing({ stock: 8 })
  expect(passesStockFilter('low', eight, MerchantInventoryItem.fromMap({ lowStockThreshold: 10 }))).toBe(true)
  expect(passesStockFilter('low', eight)).toBe(false)
  const alerts = stockAlerts([listing({ stock: 1 }), listing({ stock: 2, expiryDate: '2001-01-01' }), eight])
  expect(alerts.map(alert => alert.type)).toEqual(['expired', 'lowStock', 'lowStock'])
})

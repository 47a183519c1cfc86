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
  const line = (await inventory.getMerchantInventory()).items.find(one => one.listingId === id)
  const writer = new StockWriter(inventory, listings, listing, line)
  const moved = async () => (await listings.getMerchantListingDetails(id)).availableQuantity - listing.availableQuantity
  return { ...client, inventory, listing, writer, moved }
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

  test.each([
    [withLine, '/merchant/organizations/11/inventory/adjust', false],
    [withoutLine, '/merchant/listings/201', false],
    [withoutLine, '/merchant/listings/201', true],
  ])(
    'listing %s, the line breaks after %s (stock moved meanwhile: %s): a second press adds nothing',
    async (id, path, meanwhile) => {
      const { api, line, writer, moved, inventory } = await stockOf(id)
      const press = () => api.once(() => writer.adjust('IN', 5, ''))
      line.breaksAt = path
      await expect(press()).rejects.toThrow()
      Object.assign(line, { breaksAt: '', isBroken: false })
      if (meanwhile)
        await inventory.updateInventoryQuantity({ inventoryId: '', listingId: id, type: 'OUT', quantity: 1, note: '' })
      await press()
      expect(await moved()).toBe(meanwhile ? 4 : 5)
    },
  )

  test('a quantity corrected after a lost answer is added only once the person knows of the first', async () => {
    const { api, line, writer, moved } = await stockOf(withLine)
    const press = (quantity: number) => api.once(() => writer.adjust('IN', quantity, ''))
    line.breaksAt = '/merchant/organizations/11/inventory/adjust'
    await expect(press(5)).rejects.toThrow()
    Object.assign(line, { breaksAt: '', isBroken: false })
    await expect(press(6)).rejects.toThrow('نُفذت محاولتك السابقة')
    expect(await moved()).toBe(5)
    await press(1)
    expect(await moved()).toBe(6)
  })

  test('a 504 is a success only when the transfer was carried out', async () => {
    const { api, control, writer, moved } = await stockOf(withLine)
    const press = () => api.once(() => writer.transfer('113', 3, ''))
    const gatewayTimeout = { path: '/merchant/organizations/11/inventory/transfer', status: 504 }
    await control({ fail: gatewayTimeout })
    await expect(press()).rejects.toMatchObject({ statusCode: 504 })
    await control({ failAfterWrite: gatewayTimeout })
    await press()
    expect(await moved()).toBe(-3)
  })

  test('who may only look is refused', async () => {
    const { inventory } = await stockOf('101', 'merchantViewer')
    const change = { inventoryId: '', listingId: '101', type: 'IN', quantity: 1, note: '' } as const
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

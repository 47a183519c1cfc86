import {
  first,
  firstCode,
  firstDate,
  firstMap,
  firstMaps,
  firstRead,
  firstText,
  firstWhole,
  isMap,
  type JsonMap,
  spellings,
} from '@/core/read/read'

const whole = (map: JsonMap, ...keys: string[]) => firstWhole(map, ...keys) ?? 0

/** Null where the map has none of the keys; a key that is there and holds nothing counts as zero. */
const wholeIfSent = (map: JsonMap, ...keys: string[]) =>
  keys.flatMap(spellings).some(key => key in map) ? whole(map, ...keys) : null

const readSummary = (map: JsonMap) => ({
  totalProducts: whole(map, 'totalProducts'),
  lowStockProducts: whole(map, 'lowStockProducts', 'lowStock'),
  outOfStockProducts: whole(map, 'outOfStockProducts', 'outOfStock'),
  totalReserved: whole(map, 'reservedQuantity'),
  totalOnHand: whole(map, 'totalOnHand'),
})

function stockStatus(sent: string, available: number, threshold: number) {
  if (sent === 'ARCHIVED') return 'archived'
  if (sent === 'LOW' || sent === 'LOW_STOCK') return 'low_stock'
  if (sent === 'OUT' || sent === 'OUT_OF_STOCK' || available <= 0) return 'out_of_stock'
  return available <= threshold ? 'low_stock' : 'available'
}

const onHandKeys = [
  'currentStock',
  'quantity_on_hand',
  'current_quantity',
  'available_quantity',
  'stockQuantity',
  'quantity',
  'available_to_sell',
]

function readItem(map: JsonMap) {
  const onHand = whole(map, ...onHandKeys)
  const reservedQuantity = whole(map, 'reservedStock', 'quantity_reserved', 'reserved_quantity')
  const availableQuantity = wholeIfSent(map, 'available_quantity', 'available_to_sell') ?? onHand - reservedQuantity
  const lowStockThreshold = whole(map, 'lowStockThreshold', 'reorder_level', 'alert_threshold')
  return {
    id: firstText(map, 'id', 'publicId', 'inventoryId', 'listing_id'),
    numericId: firstText(map, 'numericId') || null,
    listingId: firstText(map, 'listing_id') || null,
    listingNumericId: firstText(map, 'listingNumericId') || null,
    title: firstText(map, 'title', 'product_name') || 'منتج',
    sku: firstText(map, 'sku', 'product_sku', 'part_number', 'oemNumber') || null,
    onHand,
    reservedQuantity,
    /** What can still be sold. */
    availableQuantity,
    /** Zero or less: the line has none. */
    lowStockThreshold,
    status: stockStatus(firstCode(map, 'status'), availableQuantity, lowStockThreshold),
    lastMovementType: firstText(firstMap(map, 'lastMovement'), 'type', 'movementType') || null,
  }
}

const actorNameKeys = ['performedByName', 'createdByName', 'actorName', 'employeeName', 'userName', 'operatorName']
const actorTextKeys = ['performedBy', 'performedByUser', 'createdBy', 'updatedBy', 'operator']
const actorMapKeys =
  'performedBy performedByUser user actor employee createdBy updatedBy merchant staff operator'.split(' ')

function actorNameIn(map: JsonMap) {
  // A number under these keys is somebody's identifier, not a name.
  const named = first(map, ...actorTextKeys)
  return (
    firstText(map, ...actorNameKeys) ||
    (typeof named === 'string' && named.trim()) ||
    firstRead(map, actorMapKeys, one => (isMap(one) && firstText(one, 'name', 'displayName', 'fullName')) || null)
  )
}

const readMovement = (map: JsonMap) => ({
  id: firstText(map, 'id'),
  productName: firstText(map, 'productName', 'title') || 'منتج',
  sku: firstText(map, 'sku', 'part_number') || null,
  branchName: firstText(map, 'branchName') || 'الفرع الرئيسي',
  movementType: firstText(map, 'movementType', 'type'),
  quantity: whole(map, 'quantity'),
  beforeQuantity: wholeIfSent(map, 'beforeQuantity'),
  afterQuantity: wholeIfSent(map, 'afterQuantity'),
  referenceType: firstText(map, 'referenceType') || null,
  referenceId: firstText(map, 'referenceId') || null,
  note: firstText(map, 'note') || null,
  actorName: actorNameIn(map),
  createdAt: firstDate(map, 'createdAt'),
})

export const unreadableInventory = 'تعذر تحميل بيانات المخزون'

function readInventory(map: JsonMap) {
  const summary = map.summary ?? {}
  if (!isMap(summary)) throw new Error(unreadableInventory)
  return {
    summary: readSummary(summary),
    items: firstMaps(map, 'items').map(readItem),
    recentMovements: firstMaps(map, 'recentMovements').map(readMovement),
  }
}

export type MerchantInventoryModel = ReturnType<typeof readInventory>
export const MerchantInventoryModel = { fromMap: readInventory }

/** A stock line: one listing's stock at one branch. */
export type MerchantInventoryItem = ReturnType<typeof readItem>
export const MerchantInventoryItem = { fromMap: readItem }

export type MerchantInventoryMovement = ReturnType<typeof readMovement>
export const MerchantInventoryMovement = { fromMap: readMovement }

/*
 * Turns the loosely shaped cart JSON into typed lines and works out what can be said of them
 * without the server. CartModel.fromMap reads each line through readItem, which settles price,
 * stock, services and warning once, so the helpers below only look at finished lines. withItems
 * swaps the lines and sums them again, while providerGroups splits them by seller. Nothing here
 * keeps state. Carts and lines are treated as read-only values, and a change makes a new cart.
 */
import { first, firstText, firstWhole, type JsonMap, toMap, toMaps, toNumber, toText, toWhole } from '@/core/read/read'
import { firstFlag } from '@/core/read/records'

/** One line of the cart. `unitPrice` is what the customer pays for one. */
export type CartItemModel = ReturnType<typeof readItem>

function readItem(line: JsonMap) {
  const listing = toMap(line.listing)
  const [product, organization, branch] = [toMap(listing.product), toMap(listing.organization), toMap(listing.branch)]
  // An empty map counts as no city, so a listing with a blank city still gets the one of its
  // branch.
  const city = [listing.city, branch.city].map(toMap).find(one => Object.keys(one).length) ?? {}
  // Passes over undefined only. An empty text that comes earlier in the list wins over a filled
  // one after it, which is why the fallbacks with || stand outside the call.
  const text = (...found: unknown[]) => toText(found.find(one => one !== undefined))
  const organizationType = text(first(organization, 'organizationType')).toUpperCase()
  const quantity = toWhole(line.quantity) ?? 0
  const stock = stockOf(line, listing)
  const minimum = toWhole(first(listing, 'minOrderQuantity') ?? first(line, 'minOrderQuantity')) ?? 1
  // A listing without a status counts as active, and the case of the status does not matter:
  // "paused" and "PAUSED" both make the line inactive.
  const isActive = (text(first(listing, 'status')) || 'ACTIVE').toUpperCase() === 'ACTIVE'
  // A store may keep one part from a service of its branch. Whichever of the two says nothing leaves it to the other.
  const serves = (...keys: string[]) => {
    // Only the maps that carry one of the keys have a say, and all of those must agree. A branch
    // with true and a listing with false gives false, a branch with true and a silent listing
    // gives true, and two silent ones give false.
    const telling = [branch, listing].filter(one => keys.some(key => key in one))
    return telling.length > 0 && telling.every(one => keys.some(key => firstFlag(one, key)))
  }
  // Installation does not go through serves: a workshop has it whatever the flags say, a merchant
  // never has it, and for other kinds one flag on either the listing or the branch is enough.
  const installs = ['supportsInstallation', 'supports_installation']

  return {
    id: toText(line.id),
    listingId: text(first(line, 'listingId'), first(listing, 'id')),
    title:
      text(first(product, 'nameAr'), first(line, 'title'), first(listing, 'title'), first(line, 'listingTitle')) ||
      'قطعة',
    imageUrl:
      text(
        first(line, 'imageUrl'),
        first(listing, 'imageUrl'),
        first(toMaps(product.media)[0] ?? {}, 'url', 'fileUrl', 'file_url'),
      ) || null,
    unitPrice: toNumber(first(listing, 'salePrice') ?? first(line, 'unitPrice') ?? first(listing, 'unitPrice')) ?? 0,
    regularUnitPrice: toNumber(first(line, 'originalUnitPrice') ?? first(listing, 'unitPrice')),
    quantity,
    availableQuantity: Math.max(0, stock),
    minOrderQuantity: Math.max(1, minimum),
    currency: text(first(listing, 'currency'), first(line, 'currency')) || 'YER',
    organizationType,
    organizationId: text(first(listing, 'organizationId'), first(organization, 'id')),
    organizationName: text(first(organization, 'nameAr', 'tradeName', 'name')) || 'مزود',
    branchId: text(first(listing, 'branchId'), first(branch, 'id')) || null,
    branchName: text(first(branch, 'nameAr', 'name')),
    cityName: text(first(city, 'nameAr'), first(listing, 'cityName')),
    supportsPickup: serves('supportsPickup', 'supports_pickup'),
    supportsDelivery: serves('supportsDelivery', 'supports_delivery'),
    supportsInstallation:
      organizationType === 'WORKSHOP' ||
      (organizationType !== 'MERCHANT' && installs.some(key => firstFlag(listing, key) || firstFlag(branch, key))),
    isActive,
    priceChanged: firstFlag(line, 'priceChanged', 'price_changed'),
    stockChanged: firstFlag(line, 'stockChanged', 'stock_changed'),
    warningMessage: warningOf({ isActive, quantity, stock, minimum }) ?? (text(first(line, 'warningMessage')) || null),
  }
}

/**
 * The line's own figure wins and is taken as it is, with nothing reserved subtracted. Otherwise it
 * is the listing's available less reserved. The result can fall below zero, as 3 available and 4
 * reserved give -1, so readItem floors it for availableQuantity.
 */
function stockOf(line: JsonMap, listing: JsonMap) {
  const own = firstWhole(line, 'availableQuantity')
  if (own !== null) return own
  const available = firstWhole(listing, 'availableQuantity') ?? 0
  const reserved = firstWhole(listing, 'reservedQuantity') ?? 0
  const [shelf] = toMaps(listing.inventoryItems)
  // The first inventory item counts only when the listing itself shows nothing available: 0
  // available with 5 on hand and 4 reserved leaves 1.
  if (available > 0 || !shelf) return available - reserved
  return (firstWhole(shelf, 'quantityOnHand') ?? 0) - (firstWhole(shelf, 'quantityReserved') ?? 0)
}

/**
 * The first reason that applies is the one shown, so the order matters: a paused listing is not
 * reported as sold out, and with no stock the customer does not read that only 0 are available.
 * Null leaves room for the server's own message.
 */
function warningOf(line: { isActive: boolean; quantity: number; stock: number; minimum: number }) {
  if (!line.isActive) return 'هذا العرض غير متاح حاليًا'
  if (line.stock <= 0) return 'الكمية نافدة حاليًا'
  if (line.quantity > line.stock) return `الكمية المطلوبة أكبر من المتاح (${line.stock})`
  return line.quantity < line.minimum ? `أقل كمية طلب هي ${line.minimum}` : null
}

export const isWorkshop = (item: CartItemModel) => item.organizationType === 'WORKSHOP'
export const isMerchant = (item: CartItemModel) => item.organizationType === 'MERCHANT'
export const providerTypeLabel = (item: CartItemModel) =>
  isWorkshop(item) ? 'ورشة' : isMerchant(item) ? 'تاجر' : 'مزود'

/** Whether the line can be ordered as it stands. */
export const isOrderable = ({ isActive, quantity, availableQuantity, minOrderQuantity }: CartItemModel) =>
  isActive && quantity <= availableQuantity && quantity >= minOrderQuantity

export interface CartModel {
  items: readonly CartItemModel[]
  subtotal: number
  discount: number
  deliveryFee: number
  currency: string
  couponCode: string | null
  couponMessage: string | null
  version: number
}

/**
 * Lines without a readable price count as 0, and so does an empty cart.
 */
const sumOf = (items: readonly CartItemModel[]) => items.reduce((sum, one) => sum + one.unitPrice * one.quantity, 0)

export const CartModel = {
  // The server's subtotal goes before the sum of the lines, which steps in only when none can be
  // read. The other amounts fall back to 0, so expectedTotal always has numbers to work with.
  fromMap(map: JsonMap): CartModel {
    // Entries that are not maps are dropped here and do not become blank lines.
    const items = toMaps(map.items).map(readItem)
    return {
      items,
      subtotal: toNumber(first(map, 'subtotal', 'subTotal')) ?? sumOf(items),
      discount: toNumber(first(map, 'discount', 'discountAmount')) ?? 0,
      deliveryFee: toNumber(first(map, 'deliveryFee')) ?? 0,
      currency: firstText(map, 'currency') || 'YER',
      couponCode: firstText(map, 'couponCode') || null,
      couponMessage: firstText(map, 'couponMessage') || null,
      version: firstWhole(map, 'version') ?? 1,
    }
  },
}

/** The cart with other lines; what they cost is worked out here until the server has said it. */
export const withItems = (cart: CartModel, items: readonly CartItemModel[]): CartModel => ({
  ...cart,
  items,
  subtotal: sumOf(items),
})

/** What the customer will pay, as far as the cart can tell. */
export const expectedTotal = ({ subtotal, discount, deliveryFee }: CartModel) =>
  Math.max(0, subtotal - discount) + deliveryFee

/**
 * Counts pieces and not lines: two lines of 4 and 2 give 6.
 */
export const totalQuantity = ({ items }: CartModel) => items.reduce((sum, one) => sum + one.quantity, 0)
export const invalidItems = ({ items }: CartModel) => items.filter(one => !isOrderable(one))

/** The lines of one provider, with what the group as a whole offers. */
export type CartProviderGroup = ReturnType<typeof groupOf>

/**
 * The tuple type demands at least one line, which is what makes items[0] certain. Currency and
 * city are those of the first line. A service counts as offered when a single line has it, so it
 * need not hold for the whole group.
 */
const groupOf = (items: readonly [CartItemModel, ...CartItemModel[]]) => ({
  items,
  first: items[0],
  currency: items[0].currency,
  cityName: items[0].cityName,
  subtotal: sumOf(items),
  hasPickup: items.some(one => one.supportsPickup),
  hasDelivery: items.some(one => one.supportsDelivery),
  hasInstallation: items.some(one => one.supportsInstallation),
  hasInvalidItems: items.some(one => !isOrderable(one)),
})

/** By provider, in the order in which the providers first appear. Lines without one are grouped by their kind. */
export function providerGroups({ items }: CartModel) {
  // A Map hands its values back in the order the keys were first set, and the order of the groups
  // rests on that.
  const groups = new Map<string, [CartItemModel, ...CartItemModel[]]>()
  for (const item of items) {
    // The id is an empty text when the line names no organization, hence || and not ??. Two
    // workshop lines without an id therefore share one group.
    const key = item.organizationId || `provider-${providerTypeLabel(item)}`
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return [...groups.values()].map(groupOf)
}

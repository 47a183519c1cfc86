import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { dataOf } from '@/core/http/reply'
import { first, firstText, firstWhole, type JsonMap, toMap, toText, toWhole } from '@/core/read/read'
import { type LocalStorageService, localStorageService } from '@/core/storage/local-storage-service'
import { tellPerson } from '@/core/texts/notices'
import { authController } from '@/data/auth/auth-controller'
import { type SessionStore, sessionStore } from '@/data/auth/session-store'
import { withLock } from '@/platform/cross-tab'
import { CartModel, withItems } from './cart-models'

const lock = 'brintova.guest-cart'
const refusedForGood = [400, 404, 409, 422]

/** The cart of somebody who has not signed in. It stays on this device until it can move to the server. */
export class GuestCart {
  private moving: Promise<void> | null = null

  constructor(
    private readonly api: ApiClient,
    private readonly session: Pick<SessionStore, 'isAuthenticated'>,
    private readonly local: LocalStorageService,
    /** Hears, once, which lines the server would not take. */
    private readonly onRefused: (titles: string[]) => void,
  ) {}

  async read(): Promise<CartModel> {
    const cart = CartModel.fromMap({ items: await this.local.getGuestCartItems() })
    return withItems(cart, cart.items)
  }

  async add(listingId: string, quantity: number) {
    const listing = dataOf(await this.api.get(ApiEndpoints.listingDetail(listingId)))
    const availableQuantity = firstWhole(listing, 'availableQuantity') ?? 0
    const minOrderQuantity = firstWhole(listing, 'minOrderQuantity') ?? 1
    await this.change(lines => {
      const known = lines.find(one => toText(one.listingId) === listingId)
      const line = {
        id: `guest-${listingId}`,
        listingId,
        listing,
        title: firstText(listing, 'title') || firstText(toMap(listing.product), 'nameAr') || 'عرض',
        unitPrice: first(listing, 'salePrice', 'unitPrice') ?? 0,
        quantity: quantityOf(known) + quantity,
        availableQuantity,
        minOrderQuantity,
        currency: first(listing, 'currency') ?? 'YER',
      }
      checkQuantity(line, line.quantity)
      return known ? lines.map(one => (one === known ? line : one)) : [...lines, line]
    })
  }

  update(lineId: string, quantity: number) {
    return this.change(lines => {
      const line = lines.find(one => toText(one.id) === lineId)
      if (line) checkQuantity(line, quantity)
      return lines.map(one => (toText(one.id) === lineId ? { ...one, quantity } : one))
    })
  }

  remove = (lineId: string) => this.change(lines => lines.filter(one => toText(one.id) !== lineId))
  clear = () => withLock(lock, () => this.local.clearGuestCartItems())

  /** Hands the lines to the cart of whoever has signed in. All who ask while it runs wait for the same run. */
  syncGuestCartToServer() {
    this.moving ??= withLock(lock, () => this.move()).finally(() => {
      this.moving = null
    })
    return this.moving
  }

  private change(step: (lines: JsonMap[]) => JsonMap[]) {
    return withLock(lock, async () => this.local.setGuestCartItems(step(await this.local.getGuestCartItems())))
  }

  /**
   * A line leaves the device as soon as the server has it, so that nothing is added twice when a later one fails.
   * `sentOver` is what the server's cart held of a listing when its line was sent: after a lost answer it tells
   * whether the line arrived.
   */
  private async move() {
    if (!(await this.session.isAuthenticated())) return
    const refused: string[] = []
    let inCart: Map<string, number> | undefined
    try {
      for (;;) {
        const [line] = await this.local.getGuestCartItems()
        if (!line) break
        inCart ??= await this.quantitiesOnServer()
        const listingId = toText(line.listingId)
        const quantity = toWhole(line.quantity) ?? 1
        const before = inCart.get(listingId) ?? 0
        const sentOver = toWhole(line.sentOver)
        if (sentOver === null || before < sentOver + quantity) {
          await this.replace(line, { ...line, sentOver: before })
          const data = { listingId: toWhole(listingId), quantity }
          await this.api.post(ApiEndpoints.cartItems, { data }).catch(error => {
            if (!(error instanceof ApiException) || !refusedForGood.includes(error.statusCode ?? 0)) throw error
            refused.push(toText(line.title) || 'قطعة')
          })
        }
        await this.replace(line)
      }
    } finally {
      if (refused.length) this.onRefused(refused)
    }
  }

  /** Reads the lines afresh: a sign-out may have removed them meanwhile, and they must not come back. */
  private async replace(line: JsonMap, ...by: JsonMap[]) {
    const lines = await this.local.getGuestCartItems()
    const left = lines.flatMap(one => (one.id === line.id ? by : [one]))
    await (left.length ? this.local.setGuestCartItems(left) : this.local.clearGuestCartItems())
  }

  private async quantitiesOnServer() {
    const cart = CartModel.fromMap(dataOf(await this.api.get(ApiEndpoints.cart, { forceRefresh: true })))
    return new Map(cart.items.map(item => [item.listingId, item.quantity]))
  }
}

const quantityOf = (line?: JsonMap) => toWhole(line?.quantity) ?? 0

function checkQuantity(line: JsonMap, quantity: number) {
  const minimum = toWhole(line.minOrderQuantity) ?? 1
  const available = toWhole(line.availableQuantity) ?? 0
  if (quantity < minimum) throw new ApiException(`الحد الأدنى للطلب هو ${minimum}`)
  if (quantity > available) throw new ApiException(`المتاح حاليًا ${available} فقط`)
}

export const guestCart = new GuestCart(apiClient, sessionStore, localStorageService, titles =>
  tellPerson(`لم تعد متاحة كما طلبتها، فلم تنتقل إلى سلتك: ${titles.join('، ')}`),
)

// Whoever fails here tries again: every call that needs the server's cart moves the lines first.
authController.onPersonChange(() => guestCart.syncGuestCartToServer().catch(() => {}))

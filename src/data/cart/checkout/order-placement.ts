import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { ApiException } from '@/core/http/api-exception'
import { filled } from '@/core/http/body'
import { first, firstText, isMap, type JsonMap, toMap, toMaps, toText } from '@/core/read/read'
import { orderAttemptKey as key, orderTransfersKey } from '@/core/storage/secure-storage-service'
import { authController } from '@/data/auth/auth-controller'
import { queryClient } from '@/data/query/query-client'
import { withLock } from '@/platform/cross-tab'
import { type SecureStore, secureStore } from '@/platform/secure-store'
import { cartQuery } from '../cart-queries'
import { type GuestCart, guestCart } from '../guest-cart'
import type { CheckoutPreviewModel } from './checkout-models'
import { type CheckoutChoice, choiceBody } from './checkout-repository'
import { goodsOf, isOrderOf, type OrderedGoods } from './ordered-goods'

export interface OrderChoice extends CheckoutChoice {
  paymentMethod: string
  paymentOptionCode: string
  paymentDestinationId?: string | null
  acceptedTerms: boolean
  acceptedCheckoutChanges: boolean
  customerNote: string
  /** Kept beside the order, not sent: what the customer chose, and in words how the order reaches them. */
  choices: string
  destination: string
}

/** A transfer that was made for an order, whose proof follows the order. */
export interface Transfer {
  reference: string
  senderName: string
  senderIdentifier: string
  /** What the customer was asked to pay when they paid. */
  declaredAmount: number
}

export interface PlacedOrder {
  /** Empty when the server has the order and names no id. */
  id: string
  /** False for the order of an earlier attempt that was sent with other choices. It stands as it was sent. */
  isAsChosen: boolean
  destination: string
}

export interface LostOrder extends PlacedOrder {
  /** Its cart held parts of other stores too, and each store has an order of its own. */
  hasOthers: boolean
}

/** An order on its way to the server. It is kept on the device until the server's answer is known. */
interface Attempt {
  personId: string
  checkoutToken: string
  body: JsonMap
  /** What the customer confirmed, parts and prices included: only the very same may go out under this key again. */
  confirmed: string
  choices: string
  destination: string
  sentAt: number
  /** The person's orders before it was sent; a later one with these goods came of it. */
  ordersBefore: string[]
  goods: OrderedGoods[]
  transfer?: Transfer
  /**
   * Once the server has the order: its id, which may be empty, since when this device has known, and whether the
   * customer was told.
   */
  placed?: { orderId: string; at: number; told?: boolean }
}

const unknownOutcome = 'انقطع الاتصال قبل وصول نتيجة الطلب. اضغط التأكيد مرة أخرى لمعرفتها، ولن يتكرر الطلب.'

/** Answers after which the quote can no longer become an order. */
const quoteIsOver = [400, 404, 409, 410, 422]

/**
 * Turns a quote into one order, whatever happens on the way: a second tap, a lost answer, a reload, another tab.
 * The idempotency key belongs to the quote's token. As long as nobody knows how an attempt ended, the server's list of
 * orders is asked first, and the same order goes out again under the same key.
 */
export class OrderPlacement {
  constructor(
    private readonly api: ApiClient,
    private readonly guestCart: Pick<GuestCart, 'syncGuestCartToServer'>,
    private readonly store: Pick<SecureStore, 'get' | 'set' | 'remove'>,
    private readonly personId: () => string,
    /** The cart has become an order. */
    private readonly onOrdered = () => {},
    /** Until then, in milliseconds, a slow server may still be working on an order that its list does not have. */
    private readonly slowest = 10_000,
  ) {}

  placeOrder(quote: CheckoutPreviewModel, choice: OrderChoice, transfer?: Transfer): Promise<PlacedOrder> {
    return withLock(key, async () => {
      const body = orderBody(choice)
      const goods = goodsOf(quote)
      const confirmed = JSON.stringify([body, quote.total, quote.merchants.map(one => one.items)])
      const earlier = await this.read()
      const isAsChosen = earlier?.confirmed === confirmed
      const cart = { stores: goods.map(one => one.store[0] ?? ''), askedAt: quote.askedAt }
      // A slow server may have quoted once more what it was about to turn into the order.
      const isQuotedAgain = !earlier?.placed && partsIn(earlier?.goods ?? []) === partsIn(goods)
      const isSameCart = earlier !== null && (isQuotedAgain || tookCart(earlier, cart))
      const { choices, destination } = choice
      if (earlier?.placed && isSameCart) {
        const { orderId: id } = earlier.placed
        // Another tab has ordered the same cart, perhaps in cash, and this customer has paid.
        if (transfer && !isAsChosen) await this.keepTransfer(id, { ...earlier, transfer })
        return { id, isAsChosen, destination: earlier.destination }
      }
      await this.guestCart.syncGuestCartToServer()
      if (earlier && !earlier.placed) {
        // The very same may go out again under its old key, so it need not wait.
        const found = await (isAsChosen ? this.findOrder(earlier) : this.findPatiently(earlier))
        if (found) {
          await this.finish(isSameCart && transfer ? { ...earlier, transfer } : earlier, found)
          if (isSameCart) return { id: found, isAsChosen, destination: earlier.destination }
        } else if (isAsChosen) {
          try {
            return { id: await this.send({ ...earlier, transfer }), isAsChosen, destination }
          } catch (error) {
            // Refused, so the old quote can no longer become an order, and the new one may.
            if (await this.read()) throw error
          }
        }
      }
      const { checkoutToken } = quote
      const ordersBefore = (await this.orders()).map(idOf)
      const sent = { checkoutToken, body, confirmed, choices, destination, goods, transfer }
      const id = await this.send({ ...sent, personId: this.personId(), ordersBefore, sentAt: 0 })
      return { id, isAsChosen: true, destination }
    })
  }

  /**
   * To be asked before anything else is bought or paid: an order that the customer does not know of, because its answer
   * was lost or the app was closed before they were led to it. It is given until they were `told`. `choices` are what
   * they want now, if they have chosen anything. Of whoever has `paid` for a cart that another tab has ordered since, it
   * is that order, told or not.
   */
  findLostOrder(choices = '', paid?: { cart: QuotedCart; transfer: Transfer }): Promise<LostOrder | null> {
    return withLock(key, async () => {
      const kept = await this.read()
      const isPaid = kept !== null && paid !== undefined && tookCart(kept, paid.cart)
      if (!kept || (kept.placed?.told && !isPaid)) return null
      const attempt = isPaid ? { ...kept, transfer: paid.transfer } : kept
      if (isPaid && attempt.placed) await this.keepTransfer(attempt.placed.orderId, attempt)
      const found = attempt.placed ? null : await this.findPatiently(attempt)
      const id = found ? await this.finish(attempt, found) : attempt.placed?.orderId
      if (id === undefined) return null
      const { destination, goods } = attempt
      return { id, isAsChosen: !choices || choices === attempt.choices, destination, hasOthers: goods.length > 1 }
    })
  }

  /** The transfer with which one of the last orders was placed here: its proof is owed until the payment has one. */
  async transferOf(orderId: string): Promise<Transfer | null> {
    return new Map(await this.transfers()).get(orderId) ?? null
  }

  /** The customer has been told of the order that was placed last, or of this one. */
  told(orderId?: string): Promise<void> {
    return withLock(key, async () => {
      const attempt = await this.read()
      if (!attempt?.placed || (orderId !== undefined && orderId !== attempt.placed.orderId)) return
      await this.write({ ...attempt, placed: { ...attempt.placed, told: true } })
    })
  }

  private async send(attempt: Attempt) {
    const { checkoutToken, body } = attempt
    await this.write({ ...attempt, sentAt: Date.now() })
    try {
      const data = { checkoutToken, ...body }
      const reply = await this.api.post(ApiEndpoints.orders, { data, idempotencyKey: `checkout-${checkoutToken}` })
      const named = firstOrderId(toMap(reply.data).data)
      return await this.finish(attempt, named || (await this.findOrder(attempt).catch(() => null)) || '')
    } catch (error) {
      const status = error instanceof ApiException ? (error.statusCode ?? 0) : 0
      const isRefused = status >= 400 && status < 500 && status !== 408
      // A conflict may mean that this very cart was ordered elsewhere; any other refusal that there is no order.
      const found =
        isRefused && status !== 409
          ? null
          : await this.findOrder(attempt).catch(() => {
              throw isRefused ? error : new ApiException(unknownOutcome)
            })
      if (found) return this.finish(attempt, found)
      if (quoteIsOver.includes(status)) await this.store.remove(key)
      throw error
    }
  }

  private async finish(attempt: Attempt, orderId: string) {
    await this.keepTransfer(orderId, attempt)
    await this.write({ ...attempt, body: {}, ordersBefore: [], placed: { orderId, at: Date.now() } })
    this.onOrdered()
    return orderId
  }

  private async keepTransfer(orderId: string, { personId, transfer }: Pick<Attempt, 'personId' | 'transfer'>) {
    if (!transfer) return
    const last = [...(await this.transfers()), [orderId, transfer]].slice(-5)
    await this.store.set(orderTransfersKey, JSON.stringify({ personId, last })).catch(() => {})
  }

  /** The customer may have ordered something else meanwhile, on another device. */
  private async findOrder({ ordersBefore, goods }: Attempt) {
    const isOwn = (order: JsonMap) => !ordersBefore.includes(idOf(order)) && goods.some(one => isOrderOf(order, one))
    return idOf((await this.orders()).find(isOwn)) || null
  }

  private async findPatiently(attempt: Attempt) {
    const found = await this.findOrder(attempt)
    const age = Date.now() - attempt.sentAt
    if (found || age < 0 || age >= this.slowest) return found
    await new Promise(done => setTimeout(done, this.slowest - age))
    return this.findOrder(attempt)
  }

  private async orders() {
    const reply = await this.api.get(ApiEndpoints.myOrders, { forceRefresh: true })
    return toMaps(toMap(reply.data).data)
  }

  private async transfers(): Promise<[orderId: string, Transfer][]> {
    const kept = JSON.parse((await this.store.get(orderTransfersKey, true).catch(() => null)) ?? '{}')
    return kept.personId === this.personId() ? kept.last : []
  }

  private async read(): Promise<Attempt | null> {
    const attempt: Attempt | null = JSON.parse((await this.store.get(key, true)) ?? 'null')
    return attempt?.personId === this.personId() ? attempt : null
  }

  /** A full device must not keep anybody from buying; only a reload would then forget the attempt. */
  private write = (attempt: Attempt) => this.store.set(key, JSON.stringify(attempt)).catch(() => {})
}

/** Who sells what is in the cart, and when its price was last asked for. */
interface QuotedCart {
  stores: readonly string[]
  askedAt: number
}

/**
 * Whether an order has taken the cart since it was quoted: this is a second tap, or a tab that was left open. At another
 * store it is another purchase; other parts of the same one were only changed before it.
 * An order "in the future" only says that the phone's clock was put right since.
 */
function tookCart({ placed, sentAt, goods }: Attempt, { stores, askedAt }: QuotedCart) {
  const at = placed?.at ?? sentAt
  return askedAt <= at && at <= Date.now() && goods.some(({ store: [id = ''] }) => stores.includes(id))
}

const partsIn = (goods: OrderedGoods[]) => JSON.stringify(goods.map(({ store, items }) => [store, items]))

function orderBody({ paymentMethod, acceptedTerms, acceptedCheckoutChanges, ...choice }: OrderChoice): JsonMap {
  const { paymentOptionCode, paymentDestinationId, customerNote } = choice
  return {
    ...choiceBody(choice),
    paymentMethod,
    ...filled({ paymentOptionCode, paymentDestinationId, customerNote }),
    acceptedTerms,
    acceptedCheckoutChanges,
  }
}

const idOf = (order: unknown) => (isMap(order) ? firstText(order, 'id', 'publicId') : toText(order))

/** The first order of a reply, which may list them, wrap one or be one. */
export function firstOrderId(data: unknown): string {
  const map = toMap(data)
  const list = Array.isArray(data) ? data : first(map, 'orders', 'data')
  if (Array.isArray(list) && list.length) return idOf(list[0])
  return isMap(map.order) ? idOf(map.order) : firstText(map, 'id', 'orderId')
}

export const orderPlacement = new OrderPlacement(
  apiClient,
  guestCart,
  secureStore,
  () => authController.state.user?.id ?? '',
  // What was bought must not be offered for sale once more while the cart loads anew.
  () => void queryClient.resetQueries({ queryKey: cartQuery().queryKey }),
)

/*
 * Puts one set of cart operations in front of two places where a cart can live. Each call first
 * asks the session who is there and then goes either to the guest cart or to the API. Reading as a
 * signed-in customer also moves over whatever the guest cart still holds, so the two meet in
 * getCart.
 */
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { passWhenGone } from '@/core/http/api-exception'
import { dataOf } from '@/core/http/reply'
import { toWhole } from '@/core/read/read'
import { type SessionStore, sessionStore } from '@/data/auth/session-store'
import { CartModel } from './cart-models'
import { type GuestCart, guestCart } from './guest-cart'

/** The cart: on the server for who has signed in, on this device for guests. Callers need not know which. */
export class CartRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly session: Pick<SessionStore, 'isAuthenticated'>,
    private readonly guestCart: GuestCart,
  ) {}

  async getCart(): Promise<CartModel> {
    // The session is asked anew on each call, so a sign-in takes effect with the next operation.
    if (await this.isGuest()) return this.guestCart.read()
    // Has to come before the read, or the reply would lack the lines just moved. When the move
    // fails, the whole read fails with it.
    await this.guestCart.syncGuestCartToServer()
    return CartModel.fromMap(dataOf(await this.api.get(ApiEndpoints.cart)))
  }

  /** Puts a listing into the cart, on top of what is there of it. */
  async addItem(listingId: string, quantity: number) {
    if (await this.isGuest()) return this.guestCart.add(listingId, quantity)
    // Guests keep the id as text, but the server is sent a number. An id that is no whole number
    // is turned down before any request goes out.
    const id = toWhole(listingId)
    if (id === null) throw new TypeError(`Not the number of a listing: ${listingId}`)
    await this.api.post(ApiEndpoints.cartItems, { data: { listingId: id, quantity } })
  }

  async updateItem(lineId: string, quantity: number) {
    // Sets the quantity, where addItem adds to it.
    if (await this.isGuest()) return this.guestCart.update(lineId, quantity)
    await this.api.patch(ApiEndpoints.cartItem(lineId), { data: { quantity } })
  }

  async removeItem(lineId: string) {
    if (await this.isGuest()) return this.guestCart.remove(lineId)
    // Only the removal hands its failure to passWhenGone. A failed update or clear reaches the
    // caller as it is.
    await this.api.delete(ApiEndpoints.cartItem(lineId)).catch(passWhenGone)
  }

  async clearCart() {
    if (await this.isGuest()) return this.guestCart.clear()
    await this.api.delete(ApiEndpoints.cart)
  }

  private isGuest = async () => !(await this.session.isAuthenticated())
}

export const cartRepository = new CartRepository(apiClient, sessionStore, guestCart)

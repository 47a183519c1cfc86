import type { QueryClient } from '@tanstack/react-query'
import { createStore } from 'zustand/vanilla'
import { UserFacingError } from '@/core/http/api-exception'
import { authController } from '@/data/auth/auth-controller'
import { type CartItemModel, type CartModel, withItems } from '@/data/cart/cart-models'
import { cartQuery } from '@/data/cart/cart-queries'
import { type CartRepository, cartRepository } from '@/data/cart/cart-repository'
import { afterWrite, queryClient } from '@/data/query/query-client'
import { type SnackTone, showSnack } from '@/ui/feedback/snack'

/** A new quantity for one line (0 removes it), or the whole cart emptied. */
export type CartEdit = { lineId: string; quantity: number } | 'empty'

/** The cart as the customer wants it: what the server has, with the changes that are still on their way. */
export const withEdits = (cart: CartModel, edits: readonly CartEdit[]) => edits.reduce(withEdit, cart)

function withEdit(cart: CartModel, edit: CartEdit) {
  if (edit === 'empty') return withItems(cart, [])
  const { lineId, quantity } = edit
  const items = cart.items.map(item => (item.id === lineId ? { ...item, quantity } : item))
  return withItems(
    cart,
    items.filter(item => item.quantity > 0 || item.id !== lineId),
  )
}

const theCart = { queryKey: cartQuery().queryKey, exact: true }

const replaces = (later: CartEdit, earlier: CartEdit) =>
  later === 'empty' || (earlier !== 'empty' && later.lineId === earlier.lineId)

function isIn(cart: CartModel, edit: CartEdit) {
  if (edit === 'empty') return cart.items.length === 0
  return (cart.items.find(item => item.id === edit.lineId)?.quantity ?? 0) === edit.quantity
}

const quantitiesIn = ({ items }: CartModel) => JSON.stringify(items.map(({ id, quantity }) => [id, quantity]).sort())

/** One less; or what there is, of a line that asks for more than that. */
export const oneLess = ({ quantity, availableQuantity, minOrderQuantity }: CartItemModel) =>
  quantity > availableQuantity && availableQuantity >= minOrderQuantity ? availableQuantity : quantity - 1

/** One more; or the least that can be ordered, of a line that asks for less than that. */
export const oneMore = ({ quantity, minOrderQuantity }: CartItemModel) => Math.max(quantity + 1, minOrderQuantity)

/**
 * What the customer does to the cart. It shows at once and goes to the server one by one, in order; of several changes
 * to a line that wait, only the last is sent. What fails is taken back, unless the server has it after all.
 */
export class CartFlow {
  /** Changes that the server does not have yet; the first is being sent. */
  readonly store = createStore<{ edits: readonly CartEdit[] }>(() => ({ edits: [] }))
  private sending: Promise<boolean> | null = null

  constructor(
    private readonly repository: CartRepository,
    private readonly queries: QueryClient,
    private readonly afterWrite: () => void,
    private readonly say: (text: string, tone: SnackTone) => void,
  ) {}

  changeQuantity(item: CartItemModel, quantity: number) {
    if (quantity <= 0) return this.remove(item.id)
    const { minOrderQuantity, availableQuantity } = item
    if (quantity < minOrderQuantity) return this.say(`أقل كمية طلب لهذه القطعة هي ${minOrderQuantity}`, 'danger')
    if (quantity > availableQuantity) return this.say(`المتاح حاليًا ${availableQuantity} فقط`, 'danger')
    this.add({ lineId: item.id, quantity })
  }

  remove(lineId: string) {
    this.add({ lineId, quantity: 0 })
  }

  clear() {
    this.add('empty')
  }

  /** Waits until the server knows everything; false when it would not take something. */
  settled() {
    return this.sending ?? Promise.resolve(true)
  }

  /**
   * Whether the checkout would sell what is shown here. The answer to a change may have been lost, so the server's cart is
   * read once more; what differs is on screen then, and said.
   */
  async isReadyToOrder() {
    if (!(await this.settled())) return false
    const shown = this.queries.getQueryData<CartModel>(theCart.queryKey)
    await this.queries.cancelQueries(theCart)
    const now = await this.queries.fetchQuery(cartQuery(this.repository))
    if (shown && quantitiesIn(now) === quantitiesIn(shown)) return true
    this.say('تغيّرت سلتك عما كان معروضًا هنا. راجعها ثم أكمل الطلب.', 'danger')
    return false
  }

  /** Somebody else uses the app now. */
  forget() {
    this.store.setState({ edits: [] })
  }

  private get edits() {
    return this.store.getState().edits
  }

  private add(edit: CartEdit) {
    const [sent, ...waiting] = this.edits
    const edits = [...waiting.filter(one => !replaces(edit, one)), edit]
    this.store.setState({ edits: sent ? [sent, ...edits] : edits })
    this.sending ??= this.sendAll().finally(() => {
      this.sending = null
    })
  }

  private async sendAll() {
    let taken = true
    for (let [edit] = this.edits; edit; [edit] = this.edits) {
      const failure = await this.send(edit).catch(error => this.whyNotTaken(edit, error))
      // A load that began before the change must not bring the old cart back.
      await this.queries.cancelQueries(theCart)
      const [known, ...later] = this.edits
      if (known !== edit) continue
      if (!failure) this.queries.setQueryData(theCart.queryKey, now => now && withEdit(now, edit))
      this.store.setState({ edits: later })
      if (later.some(one => replaces(one, edit))) continue
      if (failure) {
        taken = false
        this.say(failure, 'danger')
      } else if (edit === 'empty') this.say('تم تفريغ السلة', 'success')
      else if (!edit.quantity) this.say('تم حذف القطعة من السلة', 'success')
    }
    this.afterWrite()
    return taken
  }

  private async send(edit: CartEdit) {
    if (edit === 'empty') await this.repository.clearCart()
    else if (edit.quantity) await this.repository.updateItem(edit.lineId, edit.quantity)
    else await this.repository.removeItem(edit.lineId)
  }

  /** Nothing when only the answer was lost: the server's cart tells. */
  private async whyNotTaken(edit: CartEdit, error: unknown) {
    await this.queries.cancelQueries(theCart)
    const now = await this.queries.fetchQuery(cartQuery(this.repository)).catch(() => null)
    return now && isIn(now, edit) ? undefined : UserFacingError.message(error)
  }
}

export const cartFlow = new CartFlow(cartRepository, queryClient, afterWrite, (text, tone) => showSnack(text, { tone }))

authController.onPersonChange(() => cartFlow.forget())

import { queryOptions } from '@tanstack/react-query'
import { createStore } from 'zustand/vanilla'
import { ApiException } from '@/core/http/api-exception'
import { addressOf } from '@/core/routes/address'
import { isDropped } from '@/core/saving/until-answered'
import { draftFile } from '@/data/auth/draft-file'
import type {
  CheckoutMerchantPreview,
  CheckoutPaymentOption,
  CheckoutPreviewModel,
} from '@/data/cart/checkout/checkout-models'
import { withAccounts } from '@/data/cart/checkout/checkout-repository'
import type { LostOrder, PlacedOrder } from '@/data/cart/checkout/order-placement'
import type { PickedFile } from '@/platform/pick-files'
import { loginRouteForNext } from '@/shell/navigation/paths'
import { accountsUnread, addressesUnread, checkoutProblem } from './checkout-errors'
import { checkoutRoute } from './checkout-routes'
import type { CheckoutServices } from './checkout-services'
import {
  accountNow,
  type CheckoutData,
  type CheckoutState,
  changesIn,
  checkoutDraft,
  choicesKey,
  isPriced,
  nothingChosen,
  ownChoices,
  paidElsewhere,
  toldTransfer,
} from './checkout-state'
import { type Fulfillment, serviceOf } from './fulfillment'
import { loadCheckout } from './load-checkout'
import { movedChoice, paidAnotherStore } from './moved-choices'
import { orderChoice, orderProblem } from './order-checks'
import { type OrderNews, orderNews } from './order-news'
import { type PaymentChoice, payAt, requiresProof, settledPayment, withKnownAccounts } from './payment-choice'
import { isReceipt } from './receipt'
import { sendProof } from './send-proof'

const queryKey = ['checkout']

/**
 * From the cart to the order: the customer chooses, the server prices, and what was priced is what is ordered.
 * Choices outlive a look at another page; they end with the order, or with the sign-out.
 */
export class CheckoutFlow {
  readonly store
  private hasOpened = false
  private isNewLook = false

  constructor(private readonly services: CheckoutServices) {
    this.store = createStore<CheckoutState>(() => ({ ...nothingChosen, ...checkoutDraft.read() }))
    this.store.subscribe(checkoutDraft.keep)
    void this.restoreReceipt()
  }

  private async restoreReceipt() {
    const { receiptId } = this.state
    const receipt = await draftFile.read(receiptId)
    // Another may have been chosen meanwhile.
    if (receipt && this.state.receiptId === receiptId) this.set({ receipt })
  }

  readonly query = () =>
    queryOptions({
      queryKey,
      queryFn: ({ signal }) => this.load(signal),
      staleTime: 0,
      gcTime: 0,
      meta: { lasts: true },
    })

  private get state() {
    return this.store.getState()
  }

  private get data() {
    return this.services.queries.getQueryData<CheckoutData>(queryKey)
  }

  /** The page is opened, perhaps with a coupon that was chosen elsewhere, or an address that was saved for this order. */
  open(coupon: string, addressId = '') {
    // A reload brings back what stood there.
    this.isNewLook = this.hasOpened || !this.services.startedHere
    this.hasOpened = true
    if (this.state.stage === 'ordered') this.set({ stage: 'choosing' })
    // The first quote looks for a lost order anyway. Whoever has left since sends nothing more for it.
    this.set({ mayBeOrdered: false })
    if (coupon.trim()) this.set({ coupon: coupon.trim(), askedCoupon: coupon.trim() })
    if (addressId) this.set({ addressId, chosen: [...this.state.chosen, 'address'] })
  }

  /** Somebody else uses the app now. */
  forget() {
    this.set(nothingChosen)
  }

  /** Whether what is on screen is the price of what is chosen. */
  readonly isCurrent = (state: CheckoutState) => this.data !== undefined && isPriced(this.data, state)

  // What the price depends on

  /** Asks for a new quote. What is on screen stays until it has come; a failure shows on the page. */
  readonly reload = () => this.services.queries.refetchQueries({ queryKey, exact: true })

  /** The customer wants the price of all that they chose and typed. */
  readonly refresh = () => {
    const { coupon, senderName, senderIdentifier } = this.state
    this.set({
      askedCoupon: coupon.trim(),
      // An emptied field is filled from the account again, but not while somebody is typing in it.
      senderName: senderName?.trim() ? senderName : null,
      senderIdentifier: senderIdentifier?.trim() ? senderIdentifier : null,
    })
    return this.reload()
  }

  chooseBranch(merchant: CheckoutMerchantPreview, branchId: string) {
    const { mode = 'pickup' } = this.state.fulfillments[merchant.organizationId] ?? {}
    const { branch } = serviceOf(merchant, branchId)
    return this.setFulfillment('branch', merchant, { branchId, mode: branch?.supportsDelivery ? mode : 'pickup' })
  }

  chooseMode(merchant: CheckoutMerchantPreview, mode: Fulfillment['mode']) {
    const { branchId = merchant.selectedBranchId } = this.state.fulfillments[merchant.organizationId] ?? {}
    const priced = this.setFulfillment('mode', merchant, { branchId, mode })
    const { data } = this
    if (mode === 'delivery' && data && !data.address && !data.addressesFailed) this.services.openAddressMap()
    return priced
  }

  chooseAddress(addressId: string) {
    return this.choose('address', { addressId })
  }

  private setFulfillment(what: string, { organizationId }: CheckoutMerchantPreview, chosen: Fulfillment) {
    const fulfillments = { ...this.state.fulfillments, [organizationId]: chosen }
    return this.choose(`${what} ${organizationId}`, { fulfillments, acceptedChanges: '' })
  }

  private async choose(what: string, changes: Partial<CheckoutState>) {
    const { stage, chosen } = this.state
    if (stage !== 'choosing') return
    this.change({ ...changes, chosen: [...new Set([...chosen, what])] })
    await this.reload()
  }

  // What it does not depend on

  write(texts: Partial<Pick<CheckoutState, 'coupon' | 'note' | 'reference' | 'senderName' | 'senderIdentifier'>>) {
    this.changeTransfer(texts)
  }

  async payAt(timing: PaymentChoice['timing']) {
    this.change(payAt(timing, this.data?.preview.paymentOptions ?? [], this.state))
    if (this.state.mayBeOrdered) await this.reload()
  }

  payTo(paymentCode: string) {
    const { paidAmount, seenAccount } = this.state
    this.change({ paymentCode, seenAccount: paidAmount === null ? null : seenAccount })
  }

  /** It stands on the page from now on. */
  seeAccount() {
    if (this.data) this.set({ seenAccount: accountNow(this.data, this.state) })
  }

  restoreSender() {
    this.change({ senderName: null, senderIdentifier: null })
  }

  attach(receipt: PickedFile | null) {
    if (receipt && !isReceipt(receipt)) {
      return this.services.say('تعذر اختيار السند. اختر صورة واضحة أو ملف PDF صالحًا.', 'danger')
    }
    this.changeTransfer({ receipt, receiptId: draftFile.keep(receipt, this.state.receiptId) })
  }

  private changeTransfer(changes: Partial<CheckoutState>) {
    const { receipt, reference, paidAmount } = { ...this.state, ...changes }
    const asked = this.data?.preview.total ?? null
    const paid = changes.receipt ? asked : (paidAmount ?? asked)
    this.change({ ...changes, paidAmount: receipt || reference.trim() ? paid : null })
  }

  acceptTerms(acceptedTerms: boolean) {
    this.change({ acceptedTerms })
  }

  acceptChanges(accepted: boolean) {
    this.change({ acceptedChanges: accepted && this.data ? changesIn(this.data) : '' })
  }

  // The quote

  private async load(signal: AbortSignal): Promise<CheckoutData> {
    const { services, data: held, state: before } = this
    // What was confirmed stands still until its order is placed.
    if (held && before.stage !== 'choosing') return held
    try {
      const hasPaid = before.timing === 'PREPAID' && before.paidAmount !== null
      const cart = { stores: Object.keys(before.fulfillments), askedAt: before.quotedAt }
      const paid = hasPaid ? { cart, transfer: toldTransfer(before, held) } : undefined
      const lost = await services.placement.findLostOrder(choicesKey(before), paid)
      if (lost) await this.tellOfLostOrder(lost, before)
      const own = this.isNewLook && !held ? ownChoices(before) : {}
      this.set({ mayBeOrdered: false, ...own })
      const priced = await loadCheckout(services, { ...before, ...own }, held)
      // Why something was left out stays in sight when the same is priced again without it.
      const last = held?.pricedFor === priced.pricedFor ? held : priced
      const data = {
        ...priced,
        couponNotice: priced.couponNotice || last.couponNotice,
        deliveryNotice: priced.deliveryNotice || last.deliveryNotice,
        preview: withKnownAccounts(priced.preview, this.data?.preview),
      }
      if (!signal.aborted) this.settle(data, priced.couponNotice && before.askedCoupon)
      return data
    } catch (error) {
      throw new Error(checkoutProblem(error, before.askedCoupon), { cause: error })
    }
  }

  /** The accounts that a quote did not wait for. They are laid into the one that stands when they come. */
  readonly accountsQuery = ({ merchants }: CheckoutPreviewModel) =>
    queryOptions({
      queryKey: ['checkout-accounts', ...merchants.map(one => one.organizationId)],
      queryFn: async ({ signal }) => {
        const accounts = await this.services.checkout.transferOptions(merchants)
        if (!signal.aborted) this.takeAccounts(accounts)
        return accounts
      },
      staleTime: 0,
      gcTime: 0,
      // Every quote reads them anew.
      meta: { lasts: true },
    })

  private takeAccounts(accounts: readonly CheckoutPaymentOption[]) {
    const { data, state } = this
    // What was confirmed stands still.
    if (!data?.preview.accountsUnread || state.stage !== 'choosing') return
    const preview = withAccounts(data.preview, accounts)
    const quote = this.services.queries.getQueryCache().find({ queryKey })
    // Not as an answer: why the server has refused a newer price still holds, and nobody may transfer money then.
    quote?.setState({ ...quote.state, data: { ...data, preview } })
    this.set({
      ...settledPayment(preview, state),
      problem: state.problem === accountsUnread ? '' : state.problem,
    })
  }

  /** It ends the checkout only when it took the cart; a cart that was filled since is another purchase. */
  private async tellOfLostOrder(order: LostOrder, before: CheckoutState) {
    const { services } = this
    const [news, isCartEmpty] = await Promise.all([this.newsOfLostOrder(order, before), services.isCartEmpty()])
    if (isCartEmpty) {
      await this.arrive(order, order.isAsChosen ? news : 'notAsChosen')
      throw new Error('The cart is an order already')
    }
    await services.placement.told()
    const [text, tone] = orderNews[news === 'proofOwed' ? 'earlierOrderWithoutProof' : 'earlierOrder']
    services.say(text, tone)
    this.dropTransfer()
  }

  /** It was made for something else. */
  private dropTransfer() {
    const receiptId = draftFile.keep(null, this.state.receiptId)
    this.set({ reference: '', receipt: null, receiptId, paidAmount: null, proofTried: false })
  }

  private async newsOfLostOrder({ id, hasOthers }: LostOrder, before: CheckoutState): Promise<OrderNews> {
    const { placement, payment } = this.services
    const transfer = await placement.transferOf(id)
    if (!transfer) return hasOthers ? 'foundSeveral' : 'foundAgain'
    const summary = await payment.getPaymentSummary(id).catch(() => null)
    if (!summary) return 'proofUnknown'
    if (summary.proofs.length) return 'proofSent'
    if (!summary.canUploadProof) return 'foundAgain'
    // Its receipt was sent by the same press, unless the customer has left since or thought better of the transfer.
    const isMeant = before.mayBeOrdered && before.timing === 'PREPAID'
    return isMeant ? sendProof(payment, id, transfer, before.receipt, summary.currency) : 'proofOwed'
  }

  /** The choices as the quote has them. What was typed meanwhile stays. */
  private settle(data: CheckoutData, refusedCoupon: string) {
    const { coupon, askedCoupon, problem } = this.state
    const isOthers = paidElsewhere(data, this.state)
    if (isOthers) this.dropTransfer()
    const moved = isOthers ? paidAnotherStore : movedChoice(data, this.state)
    this.set({
      fulfillments: data.fulfillments,
      quotedAt: data.preview.askedAt,
      addressId: data.addressId,
      problem: moved || (problem === addressesUnread && !data.addressesFailed ? '' : problem),
      coupon: refusedCoupon && coupon.trim() === refusedCoupon ? '' : coupon,
      askedCoupon: refusedCoupon && askedCoupon === refusedCoupon ? '' : askedCoupon,
      ...settledPayment(data.preview, this.state),
    })
  }

  // The order

  /** Places one order for what is on screen, however often it is pressed. */
  async place() {
    const { data, state } = this
    if (!data || state.stage !== 'choosing') return
    if (state.mayBeOrdered && requiresProof(data.preview.paymentOptions, state)) return this.refresh()
    this.set({ stage: 'placing', problem: '' })
    let mustRefresh = false
    try {
      mustRefresh = await this.order(data, state)
    } catch (error) {
      // Whoever uses the app now has ordered nothing.
      mustRefresh = !isDropped(error)
      if (mustRefresh) this.tellWhyNot(error, data.couponCode)
    }
    if (this.state.stage === 'placing') this.set({ stage: 'choosing' })
    if (mustRefresh) await this.refresh()
  }

  private tellWhyNot(error: unknown, coupon: string | null) {
    const status = error instanceof ApiException ? (error.statusCode ?? 0) : 0
    // What is refused may be something before the order; of an earlier try only the next quote's look can tell.
    this.set({ mayBeOrdered: this.state.mayBeOrdered || ![400, 404, 409, 410, 422].includes(status) })
    const transferred = this.state.timing === 'PREPAID' ? ` ${keepReceipt}` : ''
    this.tell(status >= 500 ? noOrderMade + transferred : checkoutProblem(error, coupon))
  }

  /** True when the quote can no longer become an order. */
  private async order(data: CheckoutData, state: CheckoutState) {
    const { services } = this
    const isSignedIn = await services.isSignedIn()
    if (!services.isHere()) return false
    if (!isSignedIn) {
      services.leaveFor(loginRouteForNext(checkoutRoute))
      return false
    }
    const problem = orderProblem(data, state)
    if (problem) {
      this.tell(problem.text)
      if (problem.at === 'proof') this.set({ proofTried: true })
      if (problem.at) services.show(problem.at)
      return problem.isOver === true
    }
    const transfer = requiresProof(data.preview.paymentOptions, state) ? toldTransfer(state, data) : undefined
    const { order, news } = await services.press(async () => {
      const order = await services.placement.placeOrder(data.preview, orderChoice(data, state), transfer)
      const placed = data.preview.merchants.length > 1 ? 'placedSeveral' : 'placed'
      const hasProof = order.isAsChosen && transfer
      const news: OrderNews = hasProof
        ? await sendProof(services.payment, order.id, transfer, state.receipt, data.preview.currency)
        : order.isAsChosen
          ? placed
          : 'notAsChosen'
      return { order, news }
    })
    await this.arrive(order, news)
    return false
  }

  /** There is an order: its customer is told, and led to its payment. */
  private async arrive({ id, destination }: PlacedOrder, news: OrderNews) {
    const { services } = this
    // Before anything else, or the next purchase would lead to this order again.
    await services.placement.told().catch(() => {})
    const isHere = services.isHere()
    const [text, tone] = orderNews[news]
    services.say(news === 'notAsChosen' ? `${text}\n${destination}` : text, tone)
    draftFile.keep(null, this.state.receiptId)
    this.set({ ...nothingChosen, stage: isHere ? 'ordered' : 'choosing' })
    if (isHere) services.leaveFor(id ? addressOf('/marketplace/payment-result/:id', { id }) : '/marketplace/my-orders')
    services.afterWrite()
  }

  /** Beside the button that was pressed, as long as it holds; to somebody who has left, wherever they are. */
  private tell(problem: string) {
    if (this.services.isHere()) this.set({ problem })
    else this.services.say(problem, 'danger')
  }

  /** Something the customer did: what was wrong before may be right now. */
  private change(changes: Partial<CheckoutState>) {
    this.set({ ...changes, problem: '' })
  }

  private set(changes: Partial<CheckoutState>) {
    this.store.setState(changes)
  }
}

const noOrderMade = 'لم يتأكد إنشاء طلبك. حاول مرة أخرى بعد قليل، ولن يتكرر الطلب.'
const keepReceipt = 'إن كنت قد حوّلت المبلغ فاحتفظ بسندك ولا تحوّل مرة أخرى.'

import { queryOptions } from '@tanstack/react-query'
import { createStore } from 'zustand/vanilla'
import { ApiException } from '@/core/http/api-exception'
import { path } from '@/core/routes/path'
import type { CheckoutMerchantPreview } from '@/data/cart/checkout/checkout-models'
import type { PickedFile } from '@/platform/pick-files'
import { loginRouteForNext } from '@/shell/navigation/paths'
import type { SnackTone } from '@/ui/feedback/snack'
import { checkoutProblem } from './checkout-errors'
import { checkoutRoute } from './checkout-routes'
import {
  type CheckoutData,
  type CheckoutState,
  changesIn,
  checkoutDraft,
  nothingChosen,
  senderOf,
} from './checkout-state'
import { loadCheckout } from './load-checkout'
import { orderChoice, orderProblem } from './order-checks'
import { type PaymentChoice, payAt, requiresProof, settledPayment } from './payment-choice'
import { isReceipt, receiptType } from './receipt'
import type { Surroundings } from './surroundings'
import { serviceOf, type Wish } from './wishes'

const queryKey = ['checkout']

/**
 * From the cart to the order: the customer chooses, the server prices, and what was priced is what is ordered.
 * Choices outlive a look at another page; they end with the order, or with the sign-out.
 */
export class CheckoutFlow {
  readonly store
  /** One that appears later was saved for this order. */
  private knownAddresses: readonly string[] = []

  constructor(private readonly outside: Surroundings) {
    this.store = createStore<CheckoutState>(() => ({ ...nothingChosen, ...checkoutDraft.read() }))
    this.store.subscribe(checkoutDraft.keep)
  }

  readonly query = () => queryOptions({ queryKey, queryFn: ({ signal }) => this.load(signal), staleTime: 0, gcTime: 0 })

  private get state() {
    return this.store.getState()
  }

  private get data() {
    return this.outside.queries.getQueryData<CheckoutData>(queryKey)
  }

  /** The page is opened, perhaps with a coupon that was chosen elsewhere. */
  open(coupon: string) {
    if (this.state.stage === 'ordered') this.set({ stage: 'choosing' })
    if (coupon.trim()) this.set({ coupon: coupon.trim() })
  }

  /** Somebody else uses the app now. */
  forget() {
    this.knownAddresses = []
    this.set(nothingChosen)
  }

  // What the price depends on

  /** Asks for a new quote. What is on screen stays until it has come; a failure shows on the page. */
  readonly refresh = () => this.outside.queries.refetchQueries({ queryKey, exact: true })

  chooseBranch(merchant: CheckoutMerchantPreview, branchId: string) {
    const { mode = 'pickup' } = this.state.wishes[merchant.organizationId] ?? {}
    const { branch } = serviceOf(merchant, branchId)
    return this.wish(merchant, { branchId, mode: branch?.supportsDelivery ? mode : 'pickup' })
  }

  chooseMode(merchant: CheckoutMerchantPreview, mode: Wish['mode']) {
    const { branchId = merchant.selectedBranchId } = this.state.wishes[merchant.organizationId] ?? {}
    const priced = this.wish(merchant, { branchId, mode })
    if (mode === 'delivery' && this.data && !this.data.address) this.outside.openAddressMap()
    return priced
  }

  chooseAddress(addressId: string) {
    return this.choose({ addressId })
  }

  private wish({ organizationId }: CheckoutMerchantPreview, wish: Wish) {
    return this.choose({ wishes: { ...this.state.wishes, [organizationId]: wish }, acceptedChanges: '' })
  }

  private async choose(changes: Partial<CheckoutState>) {
    if (this.state.stage !== 'choosing') return
    this.change(changes)
    await this.refresh()
  }

  // What it does not depend on

  write(texts: Partial<Pick<CheckoutState, 'coupon' | 'note' | 'reference' | 'senderName' | 'senderIdentifier'>>) {
    this.change(texts)
  }

  payAt(timing: PaymentChoice['timing']) {
    this.change(payAt(timing, this.data?.preview.paymentOptions ?? []))
  }

  payTo(paymentCode: string) {
    this.change({ paymentCode })
  }

  restoreSender() {
    this.change({ senderName: null, senderIdentifier: null })
  }

  attach(receipt: PickedFile | null) {
    if (receipt && !isReceipt(receipt)) {
      return this.outside.say('تعذر اختيار السند. اختر صورة واضحة أو ملف PDF صالحًا.', 'danger')
    }
    this.change({ receipt })
  }

  acceptTerms(acceptedTerms: boolean) {
    this.change({ acceptedTerms })
  }

  acceptChanges(accepted: boolean) {
    this.change({ acceptedChanges: accepted && this.data ? changesIn(this.data) : '' })
  }

  // The quote

  private async load(signal: AbortSignal): Promise<CheckoutData> {
    const { outside, data: held, state: before } = this
    // What was confirmed stands still until its order is placed.
    if (held && before.stage !== 'choosing') return held
    try {
      const lost = await outside.placement.findLostOrder()
      if (lost !== null) {
        await this.arrive(lost, 'تم إنشاء الطلب بنجاح', 'success')
        throw new Error('The cart is an order already')
      }
      const data = await loadCheckout(outside, before, this.knownAddresses, held)
      if (!signal.aborted) this.settle(data, before.coupon)
      return data
    } catch (error) {
      throw new Error(checkoutProblem(error, before.coupon.trim()))
    }
  }

  /** The choices as the quote has them. What was typed meanwhile stays. */
  private settle(data: CheckoutData, askedCoupon: string) {
    const { coupon, senderName, senderIdentifier } = this.state
    this.knownAddresses = data.addresses.map(one => one.id)
    this.set({
      wishes: data.wishes,
      addressId: data.addressId,
      coupon: data.couponNotice && coupon === askedCoupon ? '' : coupon,
      senderName: senderName?.trim() ? senderName : null,
      senderIdentifier: senderIdentifier?.trim() ? senderIdentifier : null,
      ...settledPayment(data.preview.paymentOptions, this.state),
    })
  }

  // The order

  /** Places one order for what is on screen, however often it is pressed. */
  async place() {
    const { data, state } = this
    if (!data || state.stage !== 'choosing') return
    this.set({ stage: 'placing', problem: '' })
    let isOver = false
    try {
      isOver = await this.order(data, state)
    } catch (error) {
      const status = error instanceof ApiException ? (error.statusCode ?? 0) : 0
      isOver = [400, 404, 409, 410, 422].includes(status)
      this.tell(status === 500 ? noOrderMade : checkoutProblem(error, data.couponCode))
    }
    if (this.state.stage === 'placing') this.set({ stage: 'choosing' })
    if (isOver) await this.refresh()
  }

  /** True when the quote can no longer become an order. */
  private async order(data: CheckoutData, state: CheckoutState) {
    const { outside } = this
    const isSignedIn = await outside.isSignedIn()
    if (!outside.isHere()) return false
    if (!isSignedIn) {
      outside.leaveFor(loginRouteForNext(checkoutRoute))
      return false
    }
    const problem = orderProblem(data, state)
    if (problem) {
      this.tell(problem.text)
      if (problem.at) outside.show(problem.at)
      return problem.isOver === true
    }
    const orderId = await outside.placement.place(data.preview, orderChoice(data, state))
    if (!requiresProof(data.preview.paymentOptions, state)) {
      await this.arrive(orderId, 'تم إنشاء الطلب بنجاح', 'success')
    } else if (orderId && (await this.sendProof(orderId, data, state))) {
      await this.arrive(orderId, 'تم إنشاء الطلب وإرسال سند الدفع للتاجر للمراجعة', 'success')
    } else {
      const text = 'تم إنشاء الطلب، لكن تعذر إرسال السند. افتح صفحة الدفع وأعد رفعه دون إنشاء طلب جديد.'
      await this.arrive(orderId, text, 'danger')
    }
    return false
  }

  private async sendProof(orderId: string, data: CheckoutData, state: CheckoutState) {
    const { payment } = this.outside
    const { receipt, reference } = state
    if (!receipt) return false
    const sender = senderOf(data, state)
    try {
      const { bytes, name } = receipt
      const file = await payment.uploadPaymentReceipt({ bytes, fileName: name, mimeType: receiptType(receipt) })
      await payment.submitPaymentProof({
        orderId,
        reference,
        senderName: sender.name,
        senderIdentifier: sender.identifier,
        declaredAmount: data.preview.total,
        currency: data.preview.currency,
        proofFileId: file.id,
        note: 'تم إرفاق السند أثناء تأكيد الطلب من صفحة الدفع.',
      })
      return true
    } catch {
      return false
    }
  }

  /** There is an order: its customer is told, and led to its payment. */
  private async arrive(orderId: string, text: string, tone: SnackTone) {
    const { outside } = this
    // First, or the next purchase would lead to this order once more.
    await outside.placement.told().catch(() => {})
    const isHere = outside.isHere()
    outside.say(text, tone)
    this.set({ ...nothingChosen, stage: isHere ? 'ordered' : 'choosing' })
    if (isHere) outside.leaveFor(orderId ? path`/marketplace/payment-result/${orderId}` : '/marketplace/my-orders')
    outside.afterWrite()
  }

  /** Beside the button that was pressed, as long as it holds; to somebody who has left, wherever they are. */
  private tell(problem: string) {
    if (this.outside.isHere()) this.set({ problem })
    else this.outside.say(problem, 'danger')
  }

  /** Something the customer did: what was wrong before may be right now. */
  private change(changes: Partial<CheckoutState>) {
    this.set({ ...changes, problem: '' })
  }

  private set(changes: Partial<CheckoutState>) {
    this.store.setState(changes)
  }
}

const noOrderMade =
  'تعذر إنشاء الطلب من الخادم. لم يتم إنشاء طلب مكرر؛ احتفظ ببيانات السند وجرّب بعد إعادة تشغيل الباكند المحدث.'

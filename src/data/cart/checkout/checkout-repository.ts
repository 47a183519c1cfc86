/*
 * Asks the server to price the cart and joins the quote with the accounts its merchants can be
 * paid on. checkoutPreview moves the guest lines over first, posts the choice, reads the quote and
 * then waits a limited time for the accounts. Those reads are shared through a map, so
 * transferOptions can pick up one that a quote gave up waiting for. withAccounts builds the final
 * list of payment options, and choiceBody gives the choice the shape that is sent.
 */
import { type ApiClient, apiClient } from '@/core/http/api-client'
import { ApiEndpoints } from '@/core/http/api-endpoints'
import { filled, nothingLeft } from '@/core/http/body'
import { dataOf } from '@/core/http/reply'
import { firstCode, firstText, type JsonMap, toMap, toMaps } from '@/core/read/read'
import { within } from '@/core/time/within'
import { type SessionStore, sessionStore } from '@/data/auth/session-store'
import { type GuestCart, guestCart } from '../guest-cart'
import { type CheckoutMerchantPreview, type CheckoutPaymentOption, CheckoutPreviewModel } from './checkout-models'

/**
 * The ids are numbers here, while the preview holds them as text, so a selection made from a
 * preview has to convert them.
 */
export interface ProviderSelection {
  organizationId: number
  branchId: number
  fulfillmentMethod: string
}

/** How the customer wants to get what is in the cart. */
export interface CheckoutChoice {
  /** "delivery" or "pickup". */
  fulfillmentMethod: string
  /**
   * An empty list is left out of the request altogether.
   */
  providerSelections: readonly ProviderSelection[]
  addressId?: number | null
  customerAddressId?: string | null
  cityId?: number | null
  districtId?: number | null
  couponCode?: string | null
}

const transferInstructions =
  'الدفع الإلكتروني يتم بتحويل المبلغ مباشرة إلى حساب التاجر/الورشة الظاهر في طريقة الدفع، ثم رفع سند الدفع.'

/**
 * Stands in the list when the accounts were read and there were none, so the customer sees why a
 * transfer is not possible instead of finding no such option.
 */
const noAccounts: CheckoutPaymentOption = {
  code: 'BANK_TRANSFER_UNAVAILABLE',
  paymentMethod: 'BANK_TRANSFER',
  title: 'التحويل البنكي غير متاح',
  subtitle: 'هذا المتجر لم يضف حسابات دفع ظاهرة للعملاء بعد.',
  methodType: 'BANK_TRANSFER',
  requiresProof: false,
  available: false,
  unavailableReason: 'لا توجد حسابات دفع للتاجر حاليًا',
  destination: null,
  destinations: [],
}

interface AccountsOnTheWay {
  /**
   * Settles with the full result however long it takes, and rejects when a read fails.
   */
  answer: Promise<readonly CheckoutPaymentOption[]>
  /** Nothing when they take longer than a quote waits for them. */
  inTime: Promise<readonly CheckoutPaymentOption[] | null>
}

/** Has the server price the cart. */
export class CheckoutRepository {
  /**
   * Holds only reads that are still under way, by the merchants' ids. It is no cache: an entry
   * goes as soon as its answer settles.
   */
  private readonly reading = new Map<string, AccountsOnTheWay>()

  constructor(
    private readonly api: ApiClient,
    private readonly session: Pick<SessionStore, 'isAuthenticated'>,
    private readonly guestCart: GuestCart,
  ) {}

  async checkoutPreview(choice: CheckoutChoice): Promise<CheckoutPreviewModel> {
    // Guests get a local preview with the subtotal as total. It has no token, merchants or payment
    // options.
    if (!(await this.session.isAuthenticated())) return this.guestPreview()
    // The server prices the cart it holds, so the guest's lines must be there before the quote is
    // asked for.
    await this.guestCart.syncGuestCartToServer()
    // Taken after the move and before the request, so an order placed while the quote is on its
    // way counts as later than the quote.
    const askedAt = Date.now()
    const quote = dataOf(
      await this.api.post(ApiEndpoints.checkoutPreview, {
        data: choiceBody(choice),
        receiveTimeout: 12_000,
        onlyAsks: true,
      }),
    )
    const preview = CheckoutPreviewModel.fromMap(quote, askedAt)
    // The server has only just made it: it looks old where the phone's clock is fast, and the server's word counts.
    if (preview.quoteExpiresAt && preview.quoteExpiresAt.getTime() <= Date.now()) preview.quoteExpiresAt = null
    // Looks at the raw reply because the preview has turned absent lists into empty ones. A quote
    // without either list is returned with the options it came with.
    if (!Array.isArray(quote.merchants) || !Array.isArray(quote.payment_options)) return preview

    // Whoever pays in cash need not wait for them, and on a weak line no later quote waits for them again.
    const accounts = await this.accountsOf(preview.merchants).inTime
    // Null means too late or failed. An empty list is a real answer and goes on to withAccounts,
    // which then adds the unavailable transfer.
    if (!accounts) return { ...preview, paymentOptions: preview.paymentOptions.filter(isCash), accountsUnread: true }
    const paymentInstructions = accounts.length ? transferInstructions : preview.paymentInstructions
    return { ...withAccounts(preview, accounts), paymentInstructions }
  }

  private async guestPreview() {
    const { subtotal, currency } = await this.guestCart.read()
    return CheckoutPreviewModel.fromMap({ subtotal, total: subtotal, currency })
  }

  /** Who pays in advance pays the merchants themselves: one option for each of their accounts. */
  transferOptions(merchants: readonly CheckoutMerchantPreview[]) {
    return this.accountsOf(merchants).answer
  }

  /** Whoever asks while they are on their way waits for the same answer, which a weak line would else bring twice. */
  private accountsOf(merchants: readonly CheckoutMerchantPreview[]) {
    // The order of the merchants is part of the key, so the same stores in another order start a
    // read of their own.
    const stores = merchants.map(one => one.organizationId).join()
    const known = this.reading.get(stores)
    if (known) return known
    // Removed after success and failure alike, so a failed read is not handed out again and the
    // next caller starts afresh.
    const answer = this.readAccounts(merchants).finally(() => this.reading.delete(stores))
    // Both the time limit and a failed read become null here, so a quote never fails because of
    // the accounts. The answer itself keeps running past the limit.
    const reading = { answer, inTime: within(6000, answer).catch(() => null) }
    // This runs before the removal above can, since the callback of finally is never called
    // synchronously.
    this.reading.set(stores, reading)
    return reading
  }

  private async readAccounts(merchants: readonly CheckoutMerchantPreview[]) {
    // Without an id there is nothing to ask the server for, so such a merchant adds no options.
    const named = merchants.filter(one => one.organizationId.trim())
    const options: CheckoutPaymentOption[] = []
    // At most three requests run at a time: seven merchants are asked in rounds of 3, 3 and 1.
    // Promise.all keeps the order of the merchants, and one failed request fails the whole read.
    for (let start = 0; start < named.length; start += 3) {
      const group = named.slice(start, start + 3).map(one => this.accountOptions(one))
      options.push(...(await Promise.all(group)).flat())
    }
    return options
  }

  private async accountOptions({ organizationId, organizationName }: CheckoutMerchantPreview) {
    const queryParameters = { organizationId: organizationId.trim() }
    const reply = await this.api.get(ApiEndpoints.checkoutMerchantPaymentAccounts, { queryParameters })
    // The reply may wrap its content in data or not, and that content may be the list itself or a
    // map with items.
    const data = toMap(reply.data).data ?? reply.data
    return toMaps(Array.isArray(data) ? data : toMap(data).items)
      .map(account => accountOption(account, organizationName))
      .filter(option => option !== null)
  }
}

const isCash = ({ code, paymentMethod }: CheckoutPaymentOption) => /cash/i.test(`${code} ${paymentMethod}`)

/** The quote with these accounts of its merchants. */
export const withAccounts = (
  preview: CheckoutPreviewModel,
  accounts: readonly CheckoutPaymentOption[],
): CheckoutPreviewModel => ({
  ...preview,
  paymentOptions: [...preview.paymentOptions.filter(isCash), ...(accounts.length ? accounts : [noAccounts])],
  accountsUnread: false,
})

function accountOption(account: JsonMap, organizationName: string): CheckoutPaymentOption | null {
  const id = firstText(account, 'id', 'bankAccountId', 'bank_account_id')
  const number = firstText(account, 'accountNumber', 'account_number', 'accountIdentifier', 'account_identifier')
  // Without an id the option would have no code of its own, and without a number there is nothing
  // to transfer to, so the account is dropped.
  if (!id || !number) return null
  const isWallet = firstCode(account, 'providerType', 'provider_type', 'type').includes('WALLET')
  const providerName = firstText(account, 'bankName', 'bank_name', 'providerName', 'provider_name') || 'حساب التاجر'
  const method = isWallet ? 'WALLET' : 'BANK_TRANSFER'
  return {
    code: `MERCHANT_ACCOUNT_${id}`,
    paymentMethod: method,
    title: isWallet ? 'تحويل لمحفظة المتجر' : 'تحويل لحساب المتجر',
    subtitle: `${organizationName} • ${providerName} • ${number}`,
    methodType: method,
    requiresProof: true,
    available: true,
    unavailableReason: '',
    destination: {
      id,
      providerName,
      accountName: firstText(account, 'accountName', 'account_name') || organizationName,
      accountIdentifier: number,
    },
    destinations: [],
  }
}

const isDelivery = (method: string) => method.trim().toLowerCase() === 'delivery'

/** The choice as quotes and orders send it. One merchant who delivers makes the whole a delivery. */
export function choiceBody({ fulfillmentMethod, providerSelections, ...where }: CheckoutChoice): JsonMap {
  // A choice of "pickup" with one selection of "DELIVERY" is sent as DELIVERY. The selections go
  // along unchanged, so each merchant keeps its own method.
  const delivers = isDelivery(fulfillmentMethod) || providerSelections.some(one => isDelivery(one.fulfillmentMethod))
  // A field added to CheckoutChoice ends up in rest and goes through nothingLeft until it is named
  // here and passed to filled.
  const { couponCode, cityId, districtId, addressId, customerAddressId, ...rest } = where
  return {
    ...nothingLeft(rest),
    fulfillmentMethod: delivers ? 'DELIVERY' : 'PICKUP',
    ...filled({ couponCode, cityId, districtId, addressId, customerAddressId }),
    ...(providerSelections.length > 0 && { providerSelections }),
  }
}

/**
 * Shared by the app, so that the reads under way are shared as well. A second instance would have
 * its own map and ask again.
 */
export const checkoutRepository = new CheckoutRepository(apiClient, sessionStore, guestCart)

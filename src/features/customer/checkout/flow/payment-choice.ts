import type { CheckoutPaymentOption, CheckoutPreviewModel } from '@/data/cart/checkout/checkout-models'
import { accountLine } from '@/data/cart/checkout/payment-hold'
import { BRN_WALLET } from '@/data/cart/checkout/payment-repository'

/** When it is paid, and by which of the server's options. */
export interface PaymentChoice {
  timing: 'ON_RECEIPT' | 'PREPAID'
  paymentCode: string
}

type Options = readonly CheckoutPaymentOption[]

const codeOf = (text: string) => text.trim().toUpperCase()

export const isCash = ({ code, paymentMethod }: CheckoutPaymentOption) =>
  ['CASH_ON_DELIVERY', 'CASH_ON_PICKUP'].includes(codeOf(code)) ||
  ['CASH_ON_DELIVERY', 'CASH_ON_PICKUP', 'COD', 'CASH'].includes(codeOf(paymentMethod))

export const cashOption = (options: Options) => options.find(one => one.available && isCash(one))
export const accountOptions = (options: Options) => options.filter(one => one.available && !isCash(one))
export const destinationOf = (option?: CheckoutPaymentOption) => option?.destination ?? option?.destinations[0]

interface ChosenBefore {
  paymentCode?: string
  /** Whoever has looked at another way to pay since may have paid to it. */
  seenAccount?: { account: string } | null
}

/** The account that stood on the page, where the store still has it. */
export const optionSeen = (options: Options, seen: ChosenBefore['seenAccount']) =>
  accountOptions(options).find(one => accountLine(destinationOf(one)) === seen?.account)

/** Another time to pay brings its own first option, unless one that fits it is chosen already. */
export function payAt(
  timing: PaymentChoice['timing'],
  options: Options,
  { paymentCode, seenAccount }: ChosenBefore = {},
): PaymentChoice {
  const cash = cashOption(options)
  const fitting = timing === 'PREPAID' ? accountOptions(options) : cash ? [cash] : []
  const chosen = fitting.find(one => one.code === paymentCode) ?? optionSeen(fitting, seenAccount) ?? fitting[0]
  return { timing, paymentCode: chosen?.code ?? '' }
}

type Quote = Pick<CheckoutPreviewModel, 'paymentOptions' | 'accountsUnread'>

/** A transfer is chosen, and its account is still on its way. */
export const awaitsAccount = ({ paymentOptions, accountsUnread }: Quote, choice: PaymentChoice) =>
  accountsUnread && choice.timing === 'PREPAID' && !selectedOption(paymentOptions, choice)

const storesOf = ({ merchants }: CheckoutPreviewModel) => merchants.map(one => one.organizationId).join()

/** Accounts that did not come in time stay as the last quote had them, until they do. */
export function withKnownAccounts(quote: CheckoutPreviewModel, last?: CheckoutPreviewModel): CheckoutPreviewModel {
  if (!quote.accountsUnread || !last || storesOf(last) !== storesOf(quote)) return quote
  return { ...quote, paymentOptions: [...quote.paymentOptions, ...accountOptions(last.paymentOptions)] }
}

/** The choice, held against the options of a new quote. */
export function settledPayment(quote: Quote, before: PaymentChoice & ChosenBefore): PaymentChoice {
  const { timing, paymentCode } = before
  if (awaitsAccount(quote, { timing, paymentCode })) return { timing, paymentCode }
  const { paymentOptions: options } = quote
  const onlyTransfers = !cashOption(options) && accountOptions(options).length > 0
  return payAt(onlyTransfers ? 'PREPAID' : timing, options, before)
}

export const selectedOption = (options: Options, { paymentCode }: PaymentChoice) =>
  options.find(one => one.code === paymentCode)

export function requiresProof(options: Options, choice: PaymentChoice) {
  const option = selectedOption(options, choice)
  if (choice.timing !== 'PREPAID' || !option?.available || isCash(option)) return false
  if (codeOf(option.code) === BRN_WALLET) return false
  return option.requiresProof || /BANK|TRANSFER|WALLET/.test(codeOf(option.paymentMethod))
}

export function paymentMethod(options: Options, choice: PaymentChoice, delivers: boolean) {
  const chosen = choice.timing === 'PREPAID' && codeOf(selectedOption(options, choice)?.paymentMethod ?? '')
  return chosen || (delivers ? 'CASH_ON_DELIVERY' : 'CASH_ON_PICKUP')
}

export function paymentLabel(options: Options, choice: PaymentChoice, cashLabel: string) {
  if (choice.timing === 'ON_RECEIPT') return cashLabel
  return selectedOption(options, choice)?.title ?? 'تحويل مسبق غير محدد'
}

/** How the money gets there, for whoever prepares the order. `paidTo` is an account that was replaced meanwhile. */
export function collectionNote(options: Options, choice: PaymentChoice, delivers: boolean, paidTo = '') {
  if (choice.timing === 'ON_RECEIPT') {
    return delivers
      ? 'طريقة التحصيل عند الاستلام: نقدًا للموصل وقت التوصيل.'
      : 'طريقة التحصيل عند الاستلام: نقدًا لموظف الفرع وقت الاستلام من الفرع.'
  }
  const named = paidTo || accountLine(selectedOption(options, choice)?.destination)
  return named
    ? `طريقة الدفع: تحويل مسبق إلى ${named} مع سند مرفق.`
    : 'طريقة الدفع: تحويل بنكي أو محفظة مسبق مع سند مرفق.'
}

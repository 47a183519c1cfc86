import { useEffect } from 'react'
import { formatMoney, formatNumber } from '@/core/format/number'
import { tr } from '@/core/texts/texts'
import type { CheckoutPaymentOption, CheckoutPreviewModel } from '@/data/cart/checkout/checkout-models'
import { accountLine } from '@/data/cart/checkout/payment-hold'
import { BRN_WALLET } from '@/data/cart/checkout/payment-repository'
import { askForTransfer } from '@/data/orders/order-cancellation'
import { type PageData, usePageData } from '@/shell/page/use-page-data'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCardStatusList } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import type { Icon } from '@/ui/icon'
import BankIcon from '~icons/material-symbols/account-balance-outline-rounded'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline'
import CardIcon from '~icons/material-symbols/credit-card-outline'
import HandshakeIcon from '~icons/material-symbols/handshake-outline-rounded'
import NumberIcon from '~icons/material-symbols/numbers-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import PhoneIcon from '~icons/material-symbols/phone-android-outline-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import { checkout } from '../checkout'
import { type CheckoutData, replacedAccount } from '../flow/checkout-state'
import { transferProblem } from '../flow/order-checks'
import { accountOptions, cashOption, destinationOf, selectedOption } from '../flow/payment-choice'
import { useCheckout, useHandoverWords, useTransferProblem } from '../use-checkout'
import { ChoiceTile } from './checkout-card'

interface PaymentCardProps {
  data: CheckoutData
  /** Why the server gives no newer price. */
  refusal: string
}

export function PaymentMethodsCard({ data, refusal }: PaymentCardProps) {
  const { preview } = data
  const { paymentOptions } = preview
  const hidesNumbers = useTransferProblem(data, refusal) !== ''
  const words = useHandoverWords()
  const timing = useCheckout(state => state.timing)
  const code = useCheckout(state => state.paymentCode)
  const accounts = accountOptions(paymentOptions)
  const mayTransfer = accounts.length > 0 || preview.accountsUnread
  const isOnReceipt = timing === 'ON_RECEIPT'
  // Whoever has transferred the money is not sent to pay it again in cash.
  const hasTransferred = useCheckout(state => state.paidAmount !== null)
  const reading = usePageData({ ...checkout.accountsQuery(preview), enabled: preview.accountsUnread })
  return (
    <AppPanel stack title="موعد وطريقة الدفع" id="checkout-payment">
      <div role="radiogroup" aria-label="موعد الدفع" className="grid gap-3 sm:grid-cols-2">
        <ChoiceTile
          icon={HandshakeIcon}
          title="الدفع عند الاستلام"
          text={words.paidWhen}
          selected={isOnReceipt}
          onChoose={() => checkout.payAt('ON_RECEIPT')}
        />
        <ChoiceTile
          icon={ReceiptIcon}
          title="تحويل بنكي أو محفظة الآن"
          text="اختر الحساب وأرفق السند قبل تأكيد الطلب"
          selected={!isOnReceipt}
          onChoose={mayTransfer ? () => checkout.payAt('PREPAID') : undefined}
        />
      </div>
      {!isOnReceipt && <WalletHint preview={preview} />}
      {isOnReceipt ? (
        <Availability
          icon={PaymentIcon}
          title={words.paidHow}
          text={cashText(cashOption(paymentOptions) !== undefined, hasTransferred, mayTransfer)}
        />
      ) : accounts.length ? (
        <>
          <h3 className="font-bold">اختر البنك أو المحفظة التي ستحوّل إليها الآن</h3>
          <div role="radiogroup" aria-label="حساب التحويل" className="grid gap-3">
            {accounts.map(option => (
              <ChoiceTile
                key={option.code}
                {...looksOf(option, preview, hidesNumbers)}
                selected={option.code === code}
                onChoose={() => checkout.payTo(option.code)}
              />
            ))}
          </div>
        </>
      ) : preview.accountsUnread ? (
        preview.merchants.length === 1 && (
          <AccountsUnread of={reading} mayPayCash={!hasTransferred && cashOption(paymentOptions) !== undefined} />
        )
      ) : (
        <Availability
          title="لا توجد حسابات دفع متاحة"
          text={
            hasTransferred
              ? `${preview.merchants.length ? 'لم يعد للمتجر حساب للتحويل.' : 'السلة فارغة الآن.'} ${askForTransfer}`
              : 'لم يضف المتجر حسابًا للتحويل بعد. اختر الدفع عند الاستلام.'
          }
        />
      )}
    </AppPanel>
  )
}

function cashText(isTaken: boolean, hasTransferred: boolean, mayTransfer: boolean) {
  if (!isTaken) return 'الدفع النقدي غير مفعّل لهذا الطلب. اختر التحويل البنكي أو المحفظة وأرفق السند.'
  if (!hasTransferred) return 'لا تحتاج إلى سند الآن، فالدفع عند تسليم الطلب.'
  return mayTransfer
    ? 'سجّلت تحويلًا لهذا الطلب، وبهذه الطريقة تدفع المبلغ نقدًا من جديد. إن كنت قد حوّلته فاختر التحويل.'
    : askForTransfer
}

/** On a weak line they come after the price, and by themselves. */
function AccountsUnread({ of, mayPayCash }: { of: PageData<unknown>; mayPayCash: boolean }) {
  const { error, reloading, reload } = of
  return (
    <AppNotice
      live
      tone="warning"
      {...(error && { actionLabel: tr('common.retry'), onAction: reload, busy: reloading })}
    >
      <div className="font-bold">{error ? 'تعذر تحميل حسابات المتجر' : 'جاري تحميل حسابات المتجر...'}</div>
      {error ? 'أعد المحاولة' : 'تظهر هنا عند وصولها'}
      {mayPayCash ? '، أو اختر الدفع عند الاستلام.' : '.'}
    </AppNotice>
  )
}

/** The wallet is none of the checkout's options: it pays an order once that is placed. */
function WalletHint({ preview }: { preview: CheckoutPreviewModel }) {
  const { walletBalance, total, currency, merchants, paymentOptions } = preview
  if (!total || walletBalance < total || merchants.length !== 1 || !cashOption(paymentOptions)) return null
  return (
    <AppNotice icon={WalletIcon}>
      {`لتدفع من محفظة برنتوفا (${formatMoney(walletBalance, currency)}) اختر الدفع عند الاستلام، ثم ادفع منها بعد تأكيد الطلب.`}
    </AppNotice>
  )
}

const Availability = ({ icon, title, text }: { icon?: Icon; title: string; text: string }) => (
  <AppNotice tone="warning" icon={icon}>
    <div className="font-bold">{title}</div>
    {text}
  </AppNotice>
)

function looksOf(
  option: CheckoutPaymentOption,
  { walletBalance, currency }: CheckoutPreviewModel,
  hidesNumber: boolean,
) {
  const { providerName = '', accountIdentifier = '' } = destinationOf(option) ?? {}
  const subtitle = hidesNumber ? option.subtitle.replace(` • ${accountIdentifier}`, '') : option.subtitle
  // The merchants' own accounts are named in the subtitle already.
  const account = [providerName, hidesNumber ? '' : accountIdentifier].filter(
    part => part.trim() && !subtitle.includes(part),
  )
  return {
    icon: iconOf(option),
    title: option.code === BRN_WALLET ? `${option.title} (${formatNumber(walletBalance)} ${currency})` : option.title,
    text: [subtitle, account.join(' • ')].filter(part => part.trim()).join(' — '),
  }
}

function iconOf({ code, methodType }: CheckoutPaymentOption) {
  if (code === BRN_WALLET) return WalletIcon
  if (methodType === 'BANK_TRANSFER') return BankIcon
  return methodType === 'WALLET' ? PhoneIcon : CardIcon
}

/** What the chosen way to pay asks of the customer. */
export function SelectedPaymentDetailsCard({ data, refusal }: PaymentCardProps) {
  const words = useHandoverWords()
  const timing = useCheckout(state => state.timing)
  const paymentCode = useCheckout(state => state.paymentCode)
  const mayBeOrdered = useCheckout(state => state.mayBeOrdered)
  const option = selectedOption(data.preview.paymentOptions, { timing, paymentCode })
  if (!option) return null
  if (timing === 'PREPAID') return mayBeOrdered ? null : <TransferCard data={data} refusal={refusal} option={option} />
  return (
    <AppNotice tone="success" icon={PaymentIcon}>
      <div className="font-bold">{words.cash}</div>
      يُقبل الطلب ويُجهّز دون سند مسبق، ثم يؤكد الموصل أو موظف الفرع استلام المبلغ عند التسليم.
    </AppNotice>
  )
}

/** The account, once there is nothing left to settle before money is sent to it. */
function TransferCard({ data, refusal, option }: PaymentCardProps & { option: CheckoutPaymentOption }) {
  const problem = useTransferProblem(data, refusal)
  const lacksTerms = useCheckout(state => transferProblem(data, state, refusal)?.at === 'terms')
  const replaced = useCheckout(state => replacedAccount(data, state))
  const isShown = !problem && !replaced
  const account = isShown ? destinationOf(option) : undefined
  const line = accountLine(account)
  useEffect(() => {
    if (line) checkout.seeAccount()
  }, [line])
  if (problem && !lacksTerms) return null
  const step = isShown
    ? { tone: 'success' as const }
    : lacksTerms
      ? { actionLabel: 'أوافق', onAction: () => checkout.acceptTerms(true) }
      : { tone: 'warning' as const, actionLabel: 'لم أحوّل بعد', onAction: () => checkout.seeAccount() }
  return (
    <AppNotice icon={ReceiptIcon} {...step}>
      {/* The heading stays while the account unfolds below it: the browser holds on to what is in sight. */}
      <div className="font-bold">تحويل بنكي أو محفظة مع سند دفع</div>
      {isShown
        ? 'حوّل المبلغ الآن إلى الحساب المحدد، ثم أرفق السند. يظهر السند للتاجر مع الطلب قبل الموافقة.'
        : lacksTerms
          ? 'وافق على شروط الشراء وسياسة الإرجاع والضمان ليظهر رقم الحساب.'
          : `غيّر المتجر حسابه. إن كنت قد حوّلت إلى ${replaced} فلا تحوّل مرة أخرى؛ يكفي أن ترفق السند.`}
      {account && (
        <div className="mt-2">
          <AppCardStatusList
            items={[
              { icon: BankIcon, label: account.providerName || option.title },
              ...(account.accountName ? [{ icon: PersonIcon, label: account.accountName }] : []),
              ...(account.accountIdentifier
                ? [{ icon: NumberIcon, label: <bdi className="select-all">{account.accountIdentifier}</bdi> }]
                : []),
            ]}
          />
          {account.accountIdentifier && (
            <AppCopyButton
              named
              small
              tone="ghost"
              label="نسخ رقم الحساب"
              text={account.accountIdentifier}
              done="تم نسخ رقم الحساب"
              className="-ms-3 mt-1"
            />
          )}
        </div>
      )}
    </AppNotice>
  )
}

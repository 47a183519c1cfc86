import { formatMoney } from '@/core/format/number'
import { go } from '@/core/routes/go'
import { askForTransfer } from '@/data/orders/order-cancellation'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppFileField } from '@/ui/fields/app-file-field'
import { AppTextField } from '@/ui/fields/app-text-field'
import { isolate } from '@/ui/text/isolate'
import WalletIcon from '~icons/material-symbols/account-balance-wallet-outline'
import SparkleIcon from '~icons/material-symbols/auto-awesome-outline-rounded'
import NumberIcon from '~icons/material-symbols/numbers-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import RestoreIcon from '~icons/material-symbols/settings-backup-restore-rounded'
import ShieldIcon from '~icons/material-symbols/verified-user-outline-rounded'
import { checkout } from '../checkout'
import { type CheckoutData, changeSincePaid, replacedAccount, senderOf } from '../flow/checkout-state'
import { isAboutPrice, isAboutStock, missingInProof, transferProblem } from '../flow/order-checks'
import { awaitsAccount, requiresProof } from '../flow/payment-choice'
import { useCheckout } from '../use-checkout'

interface CheckoutPaymentProofCardProps {
  data: CheckoutData
  /** Another price is on its way. */
  busy: boolean
  /** Why the server gives none. */
  refusal: string
}

/** What must be told of a transfer that is made now. */
export function CheckoutPaymentProofCard({ data, busy, refusal }: CheckoutPaymentProofCardProps) {
  const state = useCheckout(state => state)
  const { preview } = data
  // What was told of a transfer stays in sight while its account is on its way.
  const awaits = awaitsAccount(preview, state)
  const isAsked = awaits
    ? state.paidAmount !== null || preview.merchants.length > 1
    : requiresProof(preview.paymentOptions, state)
  if (!isAsked) return null
  if (state.mayBeOrdered) {
    return (
      <AppNotice tone="warning" actionLabel="تحقق الآن" onAction={checkout.reload} busy={busy}>
        ربما وصل طلبك قبل انقطاع الاتصال. لا تحوّل أي مبلغ حتى نتحقق من ذلك.
      </AppNotice>
    )
  }
  // Said before anybody sends money, not after. What was told of a transfer stays on screen.
  const problem = transferProblem(data, state, refusal)
  const lacksParts = preview.changes.some(isAboutStock) || !preview.merchants.length
  const mend = problem?.isOver
    ? { actionLabel: 'تحديث السعر والرسوم', onAction: checkout.refresh, busy }
    : (lacksParts || preview.merchants.length > 1) && {
        actionLabel: 'تعديل السلة',
        onAction: () => go('/marketplace/cart'),
      }
  // Asked for where the account will stand.
  const lacksTerms = problem?.at === 'terms'
  if (lacksTerms && state.paidAmount === null) return null
  const notYet = problem && !lacksTerms && (
    <AppNotice tone="danger" {...mend}>
      <b className="block">لا تحوّل المبلغ الآن</b>
      {problem.text}
      {/* Whatever else is in the way can be settled here, and the transfer still pays for the order. */}
      {state.paidAmount !== null && (refusal || lacksParts) && <p>{askForTransfer}</p>}
    </AppNotice>
  )
  if (notYet && (state.paidAmount === null || preview.merchants.length > 1)) return notYet

  const sender = senderOf(data, state)
  const isKnown = Boolean(data.sender.name || data.sender.identifier)
  const errors: Partial<ReturnType<typeof missingInProof>> = state.proofTried ? missingInProof(data, state) : {}
  const help = isKnown ? 'معبأ من حسابك ويمكن تعديله' : undefined
  return (
    <AppPanel stack title="سند الدفع والتحويل" id="checkout-proof">
      {notYet}
      {!notYet && changeSincePaid(data, state) !== 0 && <ChangedSum data={data} />}
      {!notYet && !awaits && !changeSincePaid(data, state) && !replacedAccount(data, state) && (
        <AppNotice tone="success" icon={ShieldIcon}>
          {'حوّل '}
          <bdi className="font-bold">{formatMoney(preview.total, preview.currency)}</bdi>
          {' إلى الحساب المختار، ثم أدخل بيانات العملية وارفع السند. لن يعتمد التاجر الدفع قبل معاينته.'}
          {/* It may have changed while they were at the bank. */}
          {preview.changes.some(isAboutPrice) &&
            ' إن كنت قد حوّلت قبل تغيّر السعر فلا تحوّل الآن إلا ما ينقص عن هذا المبلغ.'}
        </AppNotice>
      )}
      <AppNotice icon={SparkleIcon}>
        {isKnown
          ? 'تم تعبئة اسمك ورقمك تلقائيًا من حسابك. يمكنك تعديلهما قبل الإرسال.'
          : 'أدخل اسمك ورقم الهاتف أو الحساب الذي حوّلت منه كما يظهر لدى مزود الدفع.'}
        {isKnown && (
          <AppButton
            small
            tone="ghost"
            icon={RestoreIcon}
            label="استعادة بيانات حسابي"
            onPress={() => checkout.restoreSender()}
            className="-ms-3 block"
          />
        )}
      </AppNotice>
      <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
        <AppTextField
          label="رقم العملية أو المرجع *"
          keyboard="reference"
          icon={NumberIcon}
          value={state.reference}
          onChange={reference => checkout.write({ reference })}
          error={errors.reference}
        />
        <AppTextField
          label="اسم العميل المحوّل منه *"
          help={help}
          icon={PersonIcon}
          value={sender.name}
          onChange={senderName => checkout.write({ senderName })}
          error={errors.senderName}
        />
      </div>
      <AppTextField
        label="رقم الهاتف أو الحساب المحوّل منه *"
        keyboard="reference"
        help={help}
        icon={WalletIcon}
        value={sender.identifier}
        onChange={senderIdentifier => checkout.write({ senderIdentifier })}
        error={errors.senderIdentifier}
      />
      <AppFileField
        label="إرفاق صورة السند أو PDF *"
        help="الملفات المقبولة: JPG، PNG، WEBP، PDF بحد أقصى 10 ميجابايت. يجب أن يظهر المبلغ ورقم العملية بوضوح."
        file={state.receipt}
        onChange={receipt => checkout.attach(receipt)}
        images
        sources={{
          camera: 'التقاط صورة لسند الدفع',
          gallery: 'اختيار صورة من المعرض',
          files: 'اختيار صورة أو PDF من الملفات',
        }}
        imageLimits={{ maxWidth: 2400, quality: 90 }}
        extensions={['jpg', 'jpeg', 'png', 'webp', 'pdf']}
        error={errors.receipt || undefined}
      />
    </AppPanel>
  )
}

/** The price has changed since the transfer was made, and nobody is asked to pay the whole again. */
function ChangedSum({ data }: { data: CheckoutData }) {
  const { total, currency } = data.preview
  const change = useCheckout(state => changeSincePaid(data, state))
  const [paid, asked, difference] = [total - change, total, Math.abs(change)].map(sum => formatMoney(sum, currency))
  return (
    <AppNotice live tone="warning">
      <div className="font-bold">{isolate(`تغيّر المبلغ: حوّلت ${paid}، والمطلوب الآن ${asked}.`)}</div>
      {isolate(
        change > 0
          ? `حوّل الباقي ${difference} إلى الحساب نفسه، ثم أرفق السندين معًا في صورة واحدة أو ملف PDF.`
          : `سيصل السند إلى المتجر بالمبلغ الذي حوّلته. اطلب منه إعادة الزيادة ${difference}.`,
      )}
    </AppNotice>
  )
}

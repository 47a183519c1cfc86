import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { cx } from '@/ui/cx'
import { AppCheckRow } from '@/ui/fields/toggles'
import ReturnIcon from '~icons/material-symbols/assignment-return-outline-rounded'
import ChangeIcon from '~icons/material-symbols/change-circle-outline-rounded'
import StockIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PriceIcon from '~icons/material-symbols/price-change-outline-rounded'
import ShieldIcon from '~icons/material-symbols/shield-outline-rounded'
import CartIcon from '~icons/material-symbols/shopping-cart-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { checkout } from '../checkout'
import { areChangesAccepted, type CheckoutData } from '../flow/checkout-state'
import { handoverOf, handoverWords } from '../flow/fulfillment'
import { type CheckoutSection, isAboutPrice, isAboutStock } from '../flow/order-checks'
import { paymentLabel } from '../flow/payment-choice'
import { useCheckout } from '../use-checkout'
import { PolicyRow } from './checkout-card'

/** What differs from the cart as the customer filled it. */
export function CheckoutChangesCard({ data }: { data: CheckoutData }) {
  const { changes, requiresChangesAcceptance } = data.preview
  const isAccepted = useCheckout(state => areChangesAccepted(data, state))
  if (!changes.length && !requiresChangesAcceptance) return null
  return (
    <AppCard tone="warning" label="تغيّرت بيانات السلة قبل التأكيد" className="grid grid-cols-1 gap-3">
      <h2 className="flex items-center gap-2 font-bold">
        <ChangeIcon aria-hidden className="size-6 shrink-0 text-warning" />
        تغيّرت بيانات السلة قبل التأكيد
      </h2>
      {changes.map((change, index) => (
        <PolicyRow
          // biome-ignore lint/suspicious/noArrayIndexKey: two parts may have changed in the same words
          key={index}
          icon={isAboutStock(change) ? StockIcon : PriceIcon}
          text={change.message || change.title}
        />
      ))}
      {changes.some(isAboutStock) && (
        <>
          <p>تغيرت الكمية المتاحة. عدّل الكمية في السلة أولًا؛ لن يقوم التطبيق بتخفيض طلبك تلقائيًا.</p>
          <AppButton
            tone="ghost"
            icon={CartIcon}
            label="العودة للسلة وتعديل الكمية"
            href="/marketplace/cart"
            className="justify-self-start"
          />
        </>
      )}
      {(requiresChangesAcceptance || changes.some(isAboutPrice)) && (
        <ConsentRow
          section="changes"
          label="راجعت تغيّر السعر وأوافق على السعر المحدث."
          checked={isAccepted}
          onChange={accepted => checkout.acceptChanges(accepted)}
        />
      )}
    </AppCard>
  )
}

export function PolicyCard({ data }: { data: CheckoutData }) {
  const handover = useCheckout(({ fulfillments }) => handoverOf(fulfillments))
  const timing = useCheckout(state => state.timing)
  const paymentCode = useCheckout(state => state.paymentCode)
  const payment = paymentLabel(data.preview.paymentOptions, { timing, paymentCode }, handoverWords[handover].cashLabel)
  return (
    <AppCard tone="accent" label="مراجعة الشروط قبل التأكيد" className="grid grid-cols-1 gap-3">
      <h2 className="text-lg font-bold">مراجعة الشروط قبل التأكيد</h2>
      <PolicyRow icon={ShieldIcon} text={`طريقة الدفع المختارة: ${payment}.`} />
      {handover !== 'pickup' && (
        <PolicyRow icon={TruckIcon} text="سيتم توجيه الطلب للتاجر وتجهيزه للتوصيل حسب عنوانك ورسوم منطقتك." />
      )}
      {handover !== 'delivery' && (
        <PolicyRow icon={StoreIcon} text="سيتم تجهيز الطلب للاستلام من الفرع بعد تأكيد التاجر." />
      )}
      <PolicyRow icon={ReturnIcon} text="الإرجاع والاستبدال والضمان يخضعان لحالة القطعة وسياسة كل مزود." />
    </AppCard>
  )
}

/** Stands in the footer, by the button that needs it. */
export function TermsConsent() {
  const isAccepted = useCheckout(state => state.acceptedTerms)
  const isPlacing = useCheckout(state => state.stage === 'placing')
  return (
    <div id="checkout-terms" className="w-full text-xs leading-snug *:min-h-11 *:py-0 xl:w-auto xl:flex-1 xl:text-sm">
      <AppCheckRow
        label="أوافق على شروط الشراء وسياسة الإرجاع والضمان، وأؤكد صحة بيانات العنوان والدفع."
        checked={isAccepted}
        onChange={isPlacing ? undefined : accepted => checkout.acceptTerms(accepted)}
      />
    </div>
  )
}

interface ConsentRowProps {
  section: CheckoutSection
  label: string
  checked: boolean
  onChange: (checked: boolean) => void
}

function ConsentRow({ section, checked, ...row }: ConsentRowProps) {
  return (
    <div
      id={`checkout-${section}`}
      className={cx(
        'rounded-field border px-3 transition',
        checked ? 'border-primary bg-primary-soft' : 'border-line bg-surface',
      )}
    >
      <AppCheckRow {...row} checked={checked} />
    </div>
  )
}

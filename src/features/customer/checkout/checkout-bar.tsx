import { counted } from '@/core/format/counted'
import { formatNumber } from '@/core/format/number'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommercePrice } from '@/ui/commerce/app-commerce-price'
import { cx } from '@/ui/cx'
import { TermsConsent } from './cards/consent-cards'
import { checkout } from './checkout'
import { type CheckoutData, isPriced } from './flow/checkout-state'
import { useCheckout, useDelivers } from './use-checkout'

interface CheckoutBarProps {
  data: CheckoutData
  /** Another price is on its way. */
  pricing: boolean
  /** Why the last one did not come. */
  failure: string
}

/** What it comes to, and the order. As long as the price is not for what is chosen, it is asked for first. */
export function CheckoutBar({ data, pricing, failure }: CheckoutBarProps) {
  const { total, currency, merchants } = data.preview
  const delivers = useDelivers()
  const isCurrent = useCheckout(state => isPriced(data, state))
  const isPlacing = useCheckout(state => state.stage === 'placing')
  const problem = useCheckout(state => state.problem)
  const oneStore = delivers ? 'تأكيد الطلب والتوصيل' : 'تأكيد الطلب للاستلام'
  const confirm = merchants.length > 1 ? `تأكيد ${counted(merchants.length, 'طلب', 'طلبات')}` : oneStore
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <p role="alert" className="w-full text-sm font-bold text-danger empty:hidden">
        {problem || failure}
      </p>
      <TermsConsent />
      <div className={cx('transition', (pricing || !isCurrent) && 'opacity-40')}>
        <div className="text-xs text-muted">الإجمالي</div>
        <AppCommercePrice amount={formatNumber(total)} currency={currency} />
      </div>
      <AppButton
        label={isCurrent ? confirm : 'تحديث السعر والرسوم'}
        busy={pricing || isPlacing}
        onPress={() => void (isCurrent ? checkout.place() : checkout.refresh())}
        className="max-sm:grow max-sm:px-3 max-sm:text-sm sm:ms-auto sm:min-w-56"
      />
    </div>
  )
}

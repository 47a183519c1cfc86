import { formatMoney, formatNumber } from '@/core/format/number'
import { go } from '@/core/routes/go'
import { type CartModel, expectedTotal, invalidItems } from '@/data/cart/cart-models'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import { AppCommercePrice } from '@/ui/commerce/app-commerce-price'
import { AppCommerceTrustStrip } from '@/ui/commerce/app-commerce-trust-strip'
import { SectionTitle } from '@/ui/layout/section-title'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import OfferIcon from '~icons/material-symbols/sell-outline'
import ShieldIcon from '~icons/material-symbols/shield-outline-rounded'
import CheckoutIcon from '~icons/material-symbols/shopping-cart-checkout-rounded'
import { cartFlow } from './cart-flow'

export function CartSummaryCard({ cart: { subtotal, discount, deliveryFee, currency } }: { cart: CartModel }) {
  const rows: [string, string][] = [['المجموع الجزئي', formatMoney(subtotal, currency)]]
  if (discount > 0) rows.push(['الخصم', `- ${formatMoney(discount, currency)}`])
  if (deliveryFee > 0) rows.push(['رسوم التوصيل التقديرية', formatMoney(deliveryFee, currency)])
  return (
    <div className="grid grid-cols-1 gap-4">
      <AppCard tone="elevated" className="flex flex-col gap-2">
        <SectionTitle title="ملخص الطلب" subtitle="راجع الإجمالي ثم انتقل مباشرة لإتمام الطلب" icon={ReceiptIcon} />
        <div>
          {rows.map(([label, amount]) => (
            <AppAmountRow key={label} label={label} amount={amount} />
          ))}
        </div>
        <AppButton outlined icon={OfferIcon} label="كوبوناتي والخصومات" href="/marketplace/coupons" />
      </AppCard>
      <AppCommerceTrustStrip
        items={[
          { icon: ShieldIcon, title: 'مراجعة قبل الدفع', caption: 'لن يُنفذ الطلب قبل تأكيد بياناتك' },
          { icon: PlaceIcon, title: 'عنوان واضح', caption: 'اختر موقع التسليم المناسب' },
        ]}
      />
    </div>
  )
}

/** What it comes to, and the way on. The way opens once the server has the cart that is shown here. */
export function CheckoutBar({ cart }: { cart: CartModel }) {
  const checkOut = useAction(() => cartFlow.isReadyToOrder(), {
    stale: [],
    onDone: isReady => isReady && go('/marketplace/checkout-preview'),
  })
  const isReady = !invalidItems(cart).length
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <div>
        <div className="text-xs text-muted">الإجمالي المتوقع</div>
        <AppCommercePrice amount={formatNumber(expectedTotal(cart))} currency={cart.currency} />
      </div>
      <AppButton
        icon={CheckoutIcon}
        label={isReady ? 'إتمام الطلب' : 'عدّل السلة للمتابعة'}
        onPress={isReady ? () => checkOut.run() : undefined}
        busy={checkOut.busy}
        className="max-sm:grow max-sm:px-3 sm:ms-auto sm:min-w-56"
      />
    </div>
  )
}

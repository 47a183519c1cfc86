import { formatMoney } from '@/core/format/number'
import type { OrderSummaryModel } from '@/data/orders/order-summary'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import { isPaid } from './order-card'

/** How things stand over all orders, whatever the list below shows of them. */
export function OrdersHeader({ orders }: { orders: readonly OrderSummaryModel[] }) {
  const total = orders.reduce((sum, order) => sum + order.totalAmount, 0)
  const figures: [string, string][] = [
    [`${orders.filter(order => order.isCurrent).length} طلب جارٍ`, 'قيد الدفع أو التجهيز أو الشحن'],
    [`${orders.filter(order => order.canReturn).length} طلب مكتمل`, 'سجل مشترياتك السابقة'],
    [`${orders.filter(order => !isPaid(order)).length} يحتاج دفع`, 'راجع طريقة الدفع والحالة'],
    [formatMoney(total, orders[0]?.currency), 'إجمالي قيمة الطلبات'],
  ]
  return (
    <AppCommerceHero
      eyebrow="من تأكيد الطلب حتى التسليم"
      title="طلباتك تحت المتابعة"
      subtitle="تابع الدفع والتجهيز والشحن، وارجع للطلب أو أعد شراءه بسهولة."
      icon={TruckIcon}
    >
      {/* Wrapped, these long captions would double the header's height on a phone. */}
      <section
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard has to reach what scrolls
        tabIndex={0}
        aria-label="أرقام الطلبات"
        className="relative overflow-x-auto [scrollbar-width:none] max-sm:*:w-max max-sm:*:*:flex-none"
      >
        <AppHeroFigures figures={figures} />
      </section>
    </AppCommerceHero>
  )
}

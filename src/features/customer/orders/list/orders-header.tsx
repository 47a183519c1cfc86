import { counted } from '@/core/format/counted'
import { formatMoney } from '@/core/format/number'
import { needsPayment, type OrderSummaryModel } from '@/data/orders/order-summary'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'

/** How things stand over all orders, whatever the list below shows of them. */
export function OrdersHeader({ orders }: { orders: readonly OrderSummaryModel[] }) {
  const total = orders.reduce((sum, order) => sum + order.totalAmount, 0)
  const figures: [string, string][] = [
    [
      counted(orders.filter(order => order.isCurrent).length, 'طلب جارٍ', 'طلبات جارية'),
      'قيد الدفع أو التجهيز أو الشحن',
    ],
    [counted(orders.filter(order => order.canReturn).length, 'طلب مكتمل', 'طلبات مكتملة'), 'سجل مشترياتك السابقة'],
    [`${orders.filter(needsPayment).length} يحتاج دفع`, 'راجع طريقة الدفع والحالة'],
    [formatMoney(total, orders[0]?.currency), 'إجمالي قيمة الطلبات'],
  ]
  return (
    <AppCommerceHero
      eyebrow="من تأكيد الطلب حتى التسليم"
      title="طلباتك تحت المتابعة"
      subtitle="تابع الدفع والتجهيز والشحن، وارجع للطلب أو أعد شراءه بسهولة."
      icon={TruckIcon}
    >
      <AppHeroFigures figures={figures} />
    </AppCommerceHero>
  )
}

import { memo } from 'react'
import { formatMoney } from '@/core/format/number'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { countGroup, orderNeedsAttention } from '@/data/merchant/orders/order-rules'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'

export const OrderFigures = memo(({ orders, now }: { orders: readonly MerchantOrderModel[]; now: Date }) => {
  const completed = orders.filter(order => order.status === 'COMPLETED')
  const late = orders.filter(order => orderNeedsAttention(order, now)).length
  const sum = (amount: 'total' | 'merchantNet') => formatMoney(completed.reduce((sum, order) => sum + order[amount], 0))
  return (
    <section
      aria-label="أرقام الطلبات"
      data-theme="dark"
      className="grid grid-cols-1 gap-x-6 gap-y-2 rounded-card bg-dark-card px-4 py-3 text-ink md:grid-cols-[3fr_2fr]"
    >
      <AppHeroFigures
        figures={[
          [countGroup(orders, 'NEW'), 'جديدة'],
          [countGroup(orders, 'PROCESSING'), 'قيد التنفيذ'],
          [countGroup(orders, 'READY'), 'جاهزة/توصيل'],
          [late, 'تحتاج متابعة', late ? 'text-warning' : undefined],
          [completed.length, 'مكتملة'],
        ]}
      />
      <AppHeroFigures
        figures={[
          [sum('total'), 'إجمالي الطلبات المكتملة'],
          [sum('merchantNet'), 'صافي مبيعات الطلبات'],
        ]}
      />
    </section>
  )
})

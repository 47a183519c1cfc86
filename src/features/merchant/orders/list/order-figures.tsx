import { memo } from 'react'
import { formatMoney } from '@/core/format/number'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { countGroup, orderNeedsAttention } from '@/data/merchant/orders/order-rules'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'

/** One low row, so that the orders begin soon; on a phone it scrolls sideways. */
export const OrderFigures = memo(({ orders, now }: { orders: readonly MerchantOrderModel[]; now: Date }) => {
  const completed = orders.filter(order => order.status === 'COMPLETED')
  const late = orders.filter(order => orderNeedsAttention(order, now)).length
  const sum = (amount: 'total' | 'merchantNet') => formatMoney(completed.reduce((sum, order) => sum + order[amount], 0))
  const figures: [figure: string | number, caption: string, colour?: string | false][] = [
    [countGroup(orders, 'NEW'), 'جديدة'],
    [countGroup(orders, 'PROCESSING'), 'قيد التنفيذ'],
    [countGroup(orders, 'READY'), 'جاهزة/توصيل'],
    [late, 'تحتاج متابعة', late > 0 && 'text-warning'],
    [completed.length, 'مكتملة'],
    [sum('total'), 'إجمالي الطلبات المكتملة'],
    [sum('merchantNet'), 'صافي مبيعات الطلبات'],
  ]
  return (
    <section
      aria-label="أرقام الطلبات"
      data-theme="dark"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and keys must reach what is out of sight
      tabIndex={0}
      className="overflow-x-auto rounded-card bg-dark-card px-4 py-2 text-ink [scrollbar-width:none]"
    >
      <dl className="flex justify-between gap-x-5 whitespace-nowrap">
        {figures.map(([figure, caption, colour]) => (
          <div key={caption} className="flex flex-col-reverse">
            <dt className="text-xs leading-tight text-white/80">{caption}</dt>
            <dd className={cx('text-base leading-tight font-bold', colour)}>{isolate(figure)}</dd>
          </div>
        ))}
      </dl>
    </section>
  )
})

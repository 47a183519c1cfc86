import { memo } from 'react'
import { formatMoney } from '@/core/format/number'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { countGroup, orderNeedsAttention } from '@/data/merchant/orders/order-rules'
import { SummaryLine } from '../../summary-line'

export const OrderFigures = memo(({ orders, now }: { orders: readonly MerchantOrderModel[]; now: Date }) => {
  const completed = orders.filter(order => order.status === 'COMPLETED')
  const late = orders.filter(order => orderNeedsAttention(order, now)).length
  const sum = (amount: 'total' | 'merchantNet') => formatMoney(completed.reduce((sum, order) => sum + order[amount], 0))
  const figures = [
    [countGroup(orders, 'NEW'), 'جديدة'],
    [countGroup(orders, 'PROCESSING'), 'قيد التنفيذ'],
    [countGroup(orders, 'READY'), 'جاهزة/توصيل'],
    [late, 'تحتاج متابعة', late > 0 && 'text-warning'],
    [completed.length, 'مكتملة'],
    [sum('total'), 'إجمالي الطلبات المكتملة'],
    [sum('merchantNet'), 'صافي مبيعات الطلبات'],
  ] as const
  return <SummaryLine title="أرقام الطلبات" figures={figures} />
})

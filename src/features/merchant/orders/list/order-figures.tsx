import { memo } from 'react'
import { sumOf } from '@/core/format/amounts'
import { formatMoney } from '@/core/format/number'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { countGroup, earnedNet, orderNeedsAttention } from '@/data/merchant/orders/order-rules'
import { SummaryLine } from '../../summary-line'

export const OrderFigures = memo(({ orders, now }: { orders: readonly MerchantOrderModel[]; now: Date }) => {
  const completed = orders.filter(order => order.status === 'COMPLETED')
  const late = orders.filter(order => orderNeedsAttention(order, now)).length
  const sum = (amount: (order: MerchantOrderModel) => number) => formatMoney(sumOf(completed, amount))
  const figures = [
    [countGroup(orders, 'NEW'), 'جديدة'],
    [countGroup(orders, 'PROCESSING'), 'قيد التنفيذ'],
    [countGroup(orders, 'READY'), 'جاهزة/توصيل'],
    [late, 'تحتاج متابعة', late > 0 && 'text-warning'],
    [completed.length, 'مكتملة'],
    [sum(order => order.total), 'إجمالي الطلبات المكتملة'],
    [sum(earnedNet), 'صافي مبيعات الطلبات'],
  ] as const
  return <SummaryLine title="أرقام الطلبات" figures={figures} />
})

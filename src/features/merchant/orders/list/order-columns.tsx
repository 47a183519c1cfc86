import { memo } from 'react'
import { counted } from '@/core/format/counted'
import { exactDateTimeAr, relativeTimeAr } from '@/core/time/time'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { fulfillmentLabel, orderStatusLabel, orderStatusTone } from '@/data/merchant/orders/order-status'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import type { Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import { useDriverName } from '../order-work'
import { OrderButtons } from './order-buttons'
import { type ListedOrderProps, OrderStages, PriorityBadge } from './order-card'
import {
  customerIn,
  deliveryFeeText,
  itemsText,
  moreItemsText,
  orderName,
  paymentBadge,
  totalText,
} from './order-texts'

/** The orders as a table, for a wide screen. */
export const orderColumns = (
  now: Date,
  propsOf: (order: MerchantOrderModel) => ListedOrderProps,
): Columns<MerchantOrderModel> => [
  {
    title: 'الطلب',
    cell: orderName,
    note: order => (
      <span className="whitespace-nowrap" title={exactDateTimeAr(order.createdAt)}>
        {relativeTimeAr(order.createdAt, { now })}
      </span>
    ),
  },
  { title: 'العميل', cell: customerIn, note: order => order.customerPhone?.trim() || 'لا يوجد رقم' },
  {
    title: 'المنتجات',
    // The count goes on in the last line of the names, which are never cut: so six orders fit on a desk's screen.
    cell: order => (
      <div className="min-w-24">
        {isolate(itemsText(order))}
        <span className="text-xs text-muted">
          {' • '}
          <Joined parts={[counted(order.productsCount, 'قطعة', 'قطع'), moreItemsText(order)]} />
        </span>
      </div>
    ),
  },
  {
    title: 'التسليم',
    cell: order => fulfillmentLabel(order.fulfillmentMethod),
    note(order) {
      const { branchName, driverName } = propsOf(order)
      return (
        <>
          {branchName && <div>{isolate(branchName)}</div>}
          {order.needsDelivery && (
            <div className="whitespace-nowrap">{isolate(`الرسوم: ${deliveryFeeText(order)}`)}</div>
          )}
          {driverName && <div>{isolate(`الموصل: ${driverName}`)}</div>}
        </>
      )
    },
  },
  {
    title: 'الدفع',
    cell: order => <b className="whitespace-nowrap">{isolate(totalText(order))}</b>,
    note(order) {
      const badge = paymentBadge(order)
      return badge ? <AppCardStatus {...badge} /> : order.paymentCollectionLabel
    },
  },
  {
    title: 'الحالة',
    cell: order => <AppCardStatus label={orderStatusLabel(order.status)} tone={orderStatusTone(order.status)} />,
    note: order => (
      <div className="grid min-w-25 justify-items-start gap-1">
        <PriorityBadge order={order} now={now} />
        <div className="w-full">
          <OrderStages order={order} slim />
        </div>
      </div>
    ),
  },
  { title: 'الإجراءات', cell: order => <RowButtons {...propsOf(order)} /> },
]

const RowButtons = memo(({ order, managesBranch, driverName }: ListedOrderProps) => (
  <OrderButtons order={order} managesBranch={managesBranch} driver={useDriverName(driverName)} inTable />
))

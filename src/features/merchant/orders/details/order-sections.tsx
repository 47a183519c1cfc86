import { counted } from '@/core/format/counted'
import { formatMoney, formatNumber } from '@/core/format/number'
import { formatDate } from '@/core/time/time'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import {
  fulfillmentLabel,
  orderStatusLabel,
  orderStatusTone,
  paymentStatusLabel,
  statusGroup,
} from '@/data/merchant/orders/order-status'
import { writtenNote } from '@/data/orders/written-note'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppTimeline } from '@/ui/layout/app-timeline'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import { StageBar } from '../stage-bar'

export interface OfOrder {
  order: MerchantOrderModel
}

export const timeText = (time: Date | null) => (time ? formatDate(time, 'yyyy-MM-dd HH:mm:ss') : undefined)

export function StatusHeader({ order }: OfOrder) {
  const handOver = order.needsDelivery ? 'OUT_FOR_DELIVERY' : 'READY_FOR_PICKUP'
  const way = ['PENDING', 'CONFIRMED', 'PREPARING', handOver, 'COMPLETED']
  // A delivery that waits for its driver has been prepared, and is not out yet.
  const reached = order.needsDelivery && order.status === 'READY_FOR_PICKUP' ? 'PREPARING' : order.status
  return (
    <AppCard className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-start justify-between gap-2">
        <div>
          <h2 className="text-xl font-bold">{isolate(order.orderNumber)}</h2>
          <p className="text-muted">
            <Joined parts={[counted(order.productsCount, 'قطعة', 'قطع'), formatMoney(order.total, order.currency)]} />
          </p>
        </div>
        <AppCardStatus label={orderStatusLabel(order.status)} tone={orderStatusTone(order.status)} />
      </div>
      <StageBar label="مسار الطلب" stages={way.map(orderStatusLabel)} current={way.indexOf(reached)} />
    </AppCard>
  )
}

export const InfoCard = ({ order }: OfOrder) => (
  <AppPanel title="معلومات الطلب">
    <AppFacts
      facts={[
        ['العميل', order.customerName],
        ['الهاتف', order.customerPhone || 'غير متوفر'],
        ['طريقة التسليم', fulfillmentLabel(order.fulfillmentMethod)],
        ['الفرع', order.branchName],
        ['المدينة', order.cityName || 'غير محددة'],
        ['الدفع', order.paymentCollectionLabel],
        ['حالة الدفع', paymentStatusLabel(order.paymentStatus)],
      ]}
    />
  </AppPanel>
)

export const ItemsCard = ({ order }: OfOrder) => (
  <AppPanel title="منتجات الطلب">
    <div className="divide-y divide-line">
      {order.items.map((item, index) => (
        <AppTile
          // biome-ignore lint/suspicious/noArrayIndexKey: lines have no identifier and no state
          key={index}
          title={item.productName}
          text={item.partNumber && `رقم القطعة: ${item.partNumber}`}
          trailing={
            <>
              {isolate(`×${item.quantity}`)}
              <b>{formatNumber(item.total)}</b>
            </>
          }
        />
      ))}
    </div>
  </AppPanel>
)

export const HistoryCard = ({ order }: OfOrder) => (
  <AppPanel title="سجل حالة الطلب">
    {order.statusHistory.length ? (
      <AppTimeline
        steps={order.statusHistory.map(({ status, changedByName, note, createdAt }) => ({
          title: orderStatusLabel(status),
          note: [changedByName && `بواسطة: ${changedByName}`, note].filter(Boolean).join('\n'),
          time: timeText(createdAt),
          failed: statusGroup(status) === 'CANCELLED',
        }))}
      />
    ) : (
      <p className="text-muted">لا يوجد سجل حالات حتى الآن.</p>
    )}
  </AppPanel>
)

export const NotesCard = ({ order }: OfOrder) => (
  <AppPanel title="ملاحظات">
    <AppFacts
      blank="لا توجد"
      facts={[
        ['ملاحظة العميل', writtenNote(order.customerNote ?? '')],
        ifAny('سبب الإلغاء/الرفض', order.cancellationReason),
      ]}
    />
  </AppPanel>
)

export const CustomerSheet = ({ order, answer }: OfOrder & Asked<void>) => (
  <AppDialog kind="sheet" title="بيانات العميل" onDismiss={() => answer()}>
    <AppFacts
      blank="غير متوفر"
      facts={[
        ['الاسم', order.customerName],
        ['الهاتف', order.customerPhone],
        ['البريد', order.customerEmail],
        ifAny('العنوان', order.addressText),
      ]}
    />
  </AppDialog>
)

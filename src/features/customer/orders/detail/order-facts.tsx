import { formatMoney } from '@/core/format/number'
import { deliveryDay } from '@/data/logistics/delivery-day'
import { friendlyDate } from '@/data/orders/order-date'
import type { OrderDetail } from '@/data/orders/order-detail'
import { detailLabels, paymentCollectionLabel, trackingLabels } from '@/data/orders/order-labels'
import { writtenNote } from '@/data/orders/written-note'
import { AppCard } from '@/ui/cards/app-card'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppAmountRow } from '@/ui/commerce/app-amount-row'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppTimeline } from '@/ui/layout/app-timeline'
import { isolate } from '@/ui/text/isolate'
import PartIcon from '~icons/material-symbols/build-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'

export function ProviderCard({ order }: { order: OrderDetail }) {
  return (
    <AppPanel title="بيانات المتجر والفرع">
      <AppFacts
        facts={[
          ['المتجر', order.providerName || 'متجر برنتوفا'],
          ['الفرع', order.branchName],
          ifAny('عنوان الفرع', order.branchAddress),
          ifAny('هاتف الفرع', order.branchPhone),
        ]}
      />
    </AppPanel>
  )
}

export function PaymentAndReceipt({ order }: { order: OrderDetail }) {
  const { shipment } = order
  return (
    <>
      <div className="grid grid-cols-2 gap-3">
        <SmallInfoCard
          icon={PaymentIcon}
          caption="الدفع"
          value={paymentCollectionLabel(order)}
          status={detailLabels.payment(order.paymentStatus)}
          colour={order.isPaid ? 'text-success' : 'text-warning'}
        />
        <SmallInfoCard
          icon={order.isDelivery ? TruckIcon : StoreIcon}
          caption="الاستلام"
          value={detailLabels.fulfillment(order.fulfillmentMethod)}
          status={order.deliveryAddress || (!order.isDelivery && order.branchAddress) || 'العنوان غير محدد'}
          colour="text-success"
        />
      </div>
      {shipment && (shipment.driverName || shipment.companyName) && (
        <AppPanel title="بيانات الموصل">
          <AppFacts
            facts={[
              ['حالة التوصيل', shipment.status ? trackingLabels.status(shipment.status, false) : 'قيد التجهيز'],
              ifAny('اسم الموصل', shipment.driverName),
              ifAny('رقم الموصل', shipment.driverPhone),
              ifAny('شركة التوصيل', shipment.companyName),
              ifAny('رقم التتبع', shipment.trackingNumber),
              ifAny('موعد التسليم', deliveryDay(shipment.scheduledDeliveryAt)),
            ]}
          />
        </AppPanel>
      )}
    </>
  )
}

interface SmallInfoCardProps {
  icon: Icon
  caption: string
  value: string
  status: string
  colour: string
}

function SmallInfoCard({ icon: Icon, caption, value, status, colour }: SmallInfoCardProps) {
  return (
    <AppCard padding="p-3">
      <div className="flex items-center gap-1.5 text-sm text-muted">
        <Icon aria-hidden className={cx('size-5', colour)} />
        {caption}
      </div>
      <div className="mt-1 line-clamp-2 font-bold">{value}</div>
      <div className={cx('line-clamp-2 text-sm', colour)}>{status}</div>
    </AppCard>
  )
}

export function NotesCard({ order: { customerNote, cancellationReason } }: { order: OrderDetail }) {
  const note = writtenNote(customerNote)
  if (!note && !cancellationReason) return null
  return (
    <AppPanel title="ملاحظات الطلب">
      <AppFacts facts={[ifAny('ملاحظة العميل', note), ifAny('سبب الإلغاء/الرفض', cancellationReason)]} />
    </AppPanel>
  )
}

export function OrderItems({ items }: Pick<OrderDetail, 'items'>) {
  return (
    <AppPanel
      title="قطع الطلب"
      trailing={
        <span className="rounded-full bg-primary-soft px-3 text-sm font-bold text-primary-ink">{items.length}</span>
      }
    >
      {items.length ? (
        <ul className="divide-y divide-line">
          {items.map((item, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no state
            <li key={index} className="flex flex-wrap gap-x-3 py-3 last:pb-0">
              <AppIconContainer icon={PartIcon} tone="primary" />
              <div className="min-w-0 flex-[1_1_7rem] text-sm text-muted">
                <div className="text-base leading-snug font-bold text-ink">{isolate(item.name)}</div>
                <div className="truncate">{item.providerName}</div>
                {item.sku && (
                  <div>
                    <bdi>{`SKU: ${item.sku}`}</bdi>
                  </div>
                )}
                <bdi>{`${item.quantity} × ${formatMoney(item.unitPrice, item.currency)}`}</bdi>
              </div>
              <bdi className="ms-auto font-bold">{formatMoney(item.lineTotal, item.currency)}</bdi>
            </li>
          ))}
        </ul>
      ) : (
        <div className="py-4 text-center">
          <PartIcon aria-hidden className="mx-auto mb-2 size-8 text-muted" />
          <div className="font-bold">لا توجد عناصر ظاهرة لهذا الطلب</div>
          <p className="text-sm text-muted">حدّث الصفحة، وإن لم تظهر القطع فتواصل مع الدعم.</p>
        </div>
      )}
    </AppPanel>
  )
}

export function TotalsCard({ order }: { order: OrderDetail }) {
  const { subtotal, discount, deliveryFee, total, refunded, currency } = order
  const money = (amount: number) => formatMoney(amount, currency)
  return (
    <AppCard>
      <div>
        <AppAmountRow label="المجموع الفرعي" amount={money(subtotal)} />
        <AppAmountRow saved label="الخصم" amount={money(discount && -discount)} />
        <AppAmountRow label="رسوم التوصيل" amount={money(deliveryFee)} />
        <AppAmountRow total label="الإجمالي" amount={money(total)} />
        {refunded > 0 && <AppAmountRow saved label="أُعيد إليك" amount={money(refunded)} />}
      </div>
    </AppCard>
  )
}

export function FeesCard({ fees }: Pick<OrderDetail, 'fees'>) {
  if (!fees.length) return null
  return (
    <AppPanel title="الرسوم والتخفيضات">
      <div className="mt-1">
        {fees.map(({ label, amount, currency }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows have no state
          <AppAmountRow key={index} label={label} amount={formatMoney(amount, currency)} saved={amount < 0} />
        ))}
      </div>
    </AppPanel>
  )
}

export function HistoryCard({ statusHistory }: Pick<OrderDetail, 'statusHistory'>) {
  if (!statusHistory.length) return null
  return (
    <AppPanel title="سجل حالات الطلب">
      <AppTimeline
        steps={statusHistory.map(({ status, note, createdAt }) => ({
          title: detailLabels.status(status),
          note,
          time: friendlyDate(createdAt, ''),
          failed: ['CANCELLED', 'REJECTED'].includes(status),
        }))}
      />
    </AppPanel>
  )
}

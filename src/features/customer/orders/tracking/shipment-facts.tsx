import { formatMoney } from '@/core/format/number'
import { friendlyDate } from '@/data/orders/order-date'
import { trackingLabels } from '@/data/orders/order-labels'
import type { CustomerShipmentTimelineItem, CustomerShipmentTrackingModel } from '@/data/orders/shipment-tracking'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { cx } from '@/ui/cx'
import { AppFacts } from '@/ui/layout/app-facts'
import BoxIcon from '~icons/material-symbols/inventory-2-outline-rounded'
import { Facts, ifAny, NoteAndTime } from '../facts'

type Tracking = CustomerShipmentTrackingModel

export function ShipmentSummary({ tracking: { shipment, isPickup, remainingDistanceText } }: { tracking: Tracking }) {
  if (!shipment) {
    return (
      <AppCard padding="px-4 py-1">
        <AppTile
          icon={BoxIcon}
          title={isPickup ? 'الطلب للاستلام من الفرع' : 'لم يتم إنشاء شحنة بعد'}
          text={
            isPickup
              ? 'يمكنك استلام الطلب من الفرع عند وصول الحالة إلى جاهز للاستلام.'
              : 'ستظهر بيانات السائق أو شركة الشحن ورقم التتبع بمجرد تجهيز الطلب.'
          }
        />
      </AppCard>
    )
  }
  const { trackingNumber, driverPhone } = shipment
  return (
    <AppPanel title="بيانات الشحنة">
      <AppFacts
        facts={[
          ['حالة التوصيل', shipment.statusLabel || trackingLabels.status(shipment.status, isPickup)],
          ['رقم التتبع', <Copyable key="" text={trackingNumber} />],
          ['شركة الشحن', shipment.shippingCompanyName || 'توصيل داخلي'],
          ['السائق', shipment.driverName || 'لم يتم تعيين سائق'],
          ['هاتف السائق', <Copyable key="" text={driverPhone} none="غير متاح" />],
          ['موعد التسليم', friendlyDate(shipment.scheduledDeliveryAt || shipment.estimatedDeliveryAt)],
          ...(remainingDistanceText ? [['المسافة / آخر موقع', remainingDistanceText] as const] : []),
          ['رسوم التوصيل', formatMoney(shipment.deliveryFee, shipment.currency)],
        ]}
      />
    </AppPanel>
  )
}

function Copyable({ text, none = 'غير محدد' }: { text: string; none?: string }) {
  if (!text) return none
  return (
    <span className="inline-flex items-center">
      <bdi>{text}</bdi>
      <AppCopyButton text={text} className="-my-3 text-primary" />
    </span>
  )
}

export function AddressCard({ address }: Pick<Tracking, 'address'>) {
  if (!address) return null
  return (
    <AppPanel title="عنوان التسليم">
      <AppFacts
        facts={[
          ['المستلم', address.recipientName || 'غير محدد'],
          ['الهاتف', <Copyable key="" text={address.phone} />],
        ]}
      />
      <div className="border-t border-line">
        <Facts
          facts={[
            ['المدينة / المديرية', [address.city, address.district].filter(Boolean).join(' - ')],
            ['العنوان', address.addressLine],
            ifAny('علامة مميزة', address.landmark),
            ifAny('ملاحظات للسائق', address.driverNote),
          ]}
        />
      </div>
    </AppPanel>
  )
}

const colours: Record<string, string> = {
  DELIVERED: 'bg-success',
  OUT_FOR_DELIVERY: 'bg-primary',
  FAILED: 'bg-danger',
  CANCELLED: 'bg-danger',
  ASSIGNED: 'bg-accent',
}

export function TimelineCard({ tracking: { timeline, orderStatus, isPickup } }: { tracking: Tracking }) {
  const unrecorded: CustomerShipmentTimelineItem = {
    status: orderStatus,
    label: trackingLabels.status(orderStatus, isPickup),
    note: 'آخر حالة مسجلة للطلب',
    createdAt: '',
    latitude: null,
    longitude: null,
  }
  const events = timeline.length ? timeline : [unrecorded]
  return (
    <AppPanel title="سجل التتبع">
      <ol className="mt-3">
        {events.map(({ status, label, note, createdAt, latitude, longitude }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: events have no name of their own and are only ever added
          <li key={index} className="relative flex gap-3 pb-5 last:pb-0">
            {index < events.length - 1 && <span className="absolute start-[0.45rem] top-5 bottom-0 w-px bg-line" />}
            <span
              className={cx('mt-1.5 size-3.5 shrink-0 rounded-full', colours[status.toUpperCase()] ?? 'bg-warning')}
            />
            <div className="min-w-0">
              <div className="font-bold">{label}</div>
              <NoteAndTime note={note} time="" between="" />
              <NoteAndTime note="" time={createdAt} between="" />
              {latitude !== null && longitude !== null && (
                <div className="text-sm text-muted">
                  موقع التحديث: <bdi>{`${latitude}, ${longitude}`}</bdi>
                </div>
              )}
            </div>
          </li>
        ))}
      </ol>
    </AppPanel>
  )
}

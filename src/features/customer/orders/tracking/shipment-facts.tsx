import { formatMoney } from '@/core/format/number'
import { deliveryDay } from '@/data/logistics/delivery-day'
import type {
  CustomerShipmentTimelineItem,
  CustomerShipmentTrackingModel,
} from '@/data/orders/delivery/shipment-tracking'
import { friendlyDate } from '@/data/orders/order-date'
import { trackingLabels } from '@/data/orders/order-labels'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTile } from '@/ui/cards/app-tile'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppTimeline } from '@/ui/layout/app-timeline'
import { isolate } from '@/ui/text/isolate'
import BoxIcon from '~icons/material-symbols/inventory-2-outline-rounded'

type Tracking = CustomerShipmentTrackingModel

export function ShipmentSummary({ tracking }: { tracking: Tracking }) {
  const { shipment, isPickup, orderStatus, remainingDistanceText } = tracking
  if (!shipment) {
    // Nothing more will come of an order that is over.
    if (/^(CANCELL?ED|REJECTED|DELIVERED|COMPLETED)$/i.test(orderStatus)) return null
    const isReady = orderStatus.toUpperCase() === 'READY_FOR_PICKUP'
    return (
      <AppCard padding="px-4 py-1">
        <AppTile
          icon={BoxIcon}
          title={isPickup ? 'الطلب للاستلام من الفرع' : 'لم يتم إنشاء شحنة بعد'}
          text={
            isPickup
              ? isReady
                ? 'طلبك جاهز، ويمكنك استلامه من الفرع الآن.'
                : 'يمكنك استلام الطلب من الفرع عند وصول الحالة إلى جاهز للاستلام.'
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
          ['موعد التسليم', deliveryDay(shipment.scheduledDeliveryAt) || friendlyDate(shipment.estimatedDeliveryAt)],
          ifAny('المسافة / آخر موقع', remainingDistanceText),
          ['رسوم التوصيل', formatMoney(shipment.deliveryFee, shipment.currency)],
        ]}
      />
    </AppPanel>
  )
}

function Copyable({ text, none = 'غير محدد' }: { text: string; none?: string }) {
  if (!text) return none
  return (
    <span className="inline-flex max-w-full flex-wrap items-center wrap-anywhere">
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
          ['المدينة / المديرية', [address.city, address.district].filter(Boolean).join(' - ')],
          ['العنوان', address.addressLine],
          ifAny('علامة مميزة', address.landmark),
          ifAny('ملاحظات للسائق', address.driverNote),
        ]}
      />
    </AppPanel>
  )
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
      <AppTimeline
        steps={events.map(({ status, label, note, createdAt, latitude, longitude }) => ({
          title: label,
          time: friendlyDate(createdAt, ''),
          failed: ['FAILED', 'CANCELLED'].includes(status.toUpperCase()),
          note: (
            <>
              <div>{isolate(note)}</div>
              {latitude !== null && longitude !== null && (
                <div>موقع التحديث: {isolate(`${latitude}, ${longitude}`)}</div>
              )}
            </>
          ),
        }))}
      />
    </AppPanel>
  )
}

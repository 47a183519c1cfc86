import { addressOf } from '@/core/routes/address'
import { isTracked } from '@/data/logistics/shipment-rules'
import type { CustomerShipmentTrackingModel } from '@/data/orders/delivery/shipment-tracking'
import { openLiveTracking } from '@/features/shared/tracking/delivery-live-tracking-page'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppPanel } from '@/ui/cards/app-panel'
import ChatIcon from '~icons/material-symbols/chat-outline-rounded'
import RescheduleIcon from '~icons/material-symbols/event-repeat-outline-rounded'
import MapIcon from '~icons/material-symbols/map-outline-rounded'
import SupportIcon from '~icons/material-symbols/support-agent-rounded'
import { rescheduleDelivery } from './reschedule-delivery'
import { currentStatus } from './tracking-overview'

type Tracking = CustomerShipmentTrackingModel

/** Only drivers report positions; a shipping company has none to show. */
export function LiveMapButton({ tracking: { shipment, canReschedule } }: { tracking: Tracking }) {
  if (!shipment?.id || !shipment.driverName || !isTracked(shipment.status.toUpperCase())) return null
  return (
    <AppButton
      outlined={canReschedule}
      icon={MapIcon}
      label="فتح الخريطة الحية"
      onPress={() => openLiveTracking(shipment.id)}
      className="max-w-none"
    />
  )
}

export function TrackingActions({ tracking }: { tracking: Tracking }) {
  const hasDriver = Boolean(tracking.shipment?.driverName)
  return (
    <AppPanel title="إجراءات التتبع">
      <div className="mt-2 grid grid-cols-2 gap-3 *:px-2 *:last:odd:col-span-2">
        <AppCopyButton named outlined text={trackingText(tracking)} label="نسخ التتبع" />
        <AppButton
          outlined
          icon={ChatIcon}
          label={hasDriver ? 'مراسلة الموصل' : 'مراسلة المتجر'}
          href={chatAbout(tracking, hasDriver)}
        />
        <AppButton outlined icon={SupportIcon} label="الدعم" href="/customer/support" />
        {tracking.canReschedule && (
          <AppButton
            icon={RescheduleIcon}
            label="إعادة جدولة"
            onPress={() => void rescheduleDelivery(tracking.orderId)}
          />
        )}
      </div>
    </AppPanel>
  )
}

const chatAbout = ({ orderId, orderNumber, chatTargetLabel, merchantName }: Tracking, withDriver: boolean) =>
  addressOf('/customer/chat', {
    orderId,
    listingTitle: `متابعة الطلب ${orderNumber}`,
    providerName: chatTargetLabel || merchantName,
    providerTypeLabel: withDriver ? 'موصل' : 'متجر',
    serviceLabel: withDriver ? 'متابعة التوصيل' : 'متابعة طلب',
  })

function trackingText(tracking: Tracking) {
  const { trackingNumber, shippingCompanyName, driverName, driverPhone } = tracking.shipment ?? {}
  return [
    `تتبع الطلب: ${tracking.orderNumber}`,
    `الحالة: ${currentStatus(tracking)}`,
    trackingNumber && `رقم التتبع: ${trackingNumber}`,
    shippingCompanyName && `شركة الشحن: ${shippingCompanyName}`,
    driverName && `السائق: ${driverName}`,
    driverPhone && `هاتف السائق: ${driverPhone}`,
  ]
    .filter(Boolean)
    .join('\n')
}

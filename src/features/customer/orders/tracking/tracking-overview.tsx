import type { CustomerShipmentTrackingModel } from '@/data/orders/delivery/shipment-tracking'
import { trackingLabels } from '@/data/orders/order-labels'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import PaymentIcon from '~icons/material-symbols/payments-outline-rounded'
import RouteIcon from '~icons/material-symbols/route-outline'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import VerifiedIcon from '~icons/material-symbols/verified-outline-rounded'

type Tracking = CustomerShipmentTrackingModel

export const currentStatus = ({ shipment, orderStatus, isPickup }: Tracking) =>
  trackingLabels.status(shipment ? shipment.status : orderStatus, isPickup)

export function TrackingHeader({ tracking }: { tracking: Tracking }) {
  const chips: [Icon, string][] = [
    [StoreIcon, tracking.merchantName || 'المتجر'],
    [PaymentIcon, trackingLabels.payment(tracking.paymentStatus)],
    tracking.isPickup ? [StoreIcon, 'استلام من الفرع'] : [TruckIcon, 'توصيل للعنوان'],
  ]
  return (
    <AppCommerceHero title={tracking.orderNumber} subtitle={currentStatus(tracking)} icon={TruckIcon}>
      <ul className="flex flex-wrap gap-2">
        {chips.map(([Icon, text]) => (
          <li
            key={text}
            className="flex max-w-full items-center gap-1.5 rounded-full bg-white/10 px-3 py-1.5 text-sm font-bold"
          >
            <Icon aria-hidden className="size-4 shrink-0" />
            <span className="min-w-0">{text}</span>
          </li>
        ))}
      </ul>
    </AppCommerceHero>
  )
}

export function NextStepCard({ tracking }: { tracking: Tracking }) {
  const { nextStep, progress, responsiblePartyLabel, remainingDistanceText, deliveryProof } = tracking
  if (!nextStep) return null
  return (
    <AppPanel title="ما الخطوة التالية؟">
      <div className="grid gap-2">
        <p className="text-lg">{isolate(nextStep)}</p>
        {progress > 0 && (
          <>
            <AppProgressBar label="نسبة التقدم" value={progress} className="h-2.5 text-primary" />
            <p className="text-sm text-muted">{`نسبة التقدم: ${progress}% • تتحدث تلقائيًا`}</p>
          </>
        )}
        {responsiblePartyLabel && <p>{`المسؤول الآن: ${responsiblePartyLabel}`}</p>}
        {remainingDistanceText && (
          <p className="flex items-center gap-1.5">
            <RouteIcon aria-hidden className="size-5 shrink-0 text-primary" />
            {`المسافة / الموقع الحالي: ${remainingDistanceText}`}
          </p>
        )}
        {Object.keys(deliveryProof).length > 0 && (
          <AppNotice tone="success" icon={VerifiedIcon}>
            إثبات التسليم محفوظ بأمان ويمكن فتحه من تفاصيل الطلب.
          </AppNotice>
        )}
      </div>
    </AppPanel>
  )
}

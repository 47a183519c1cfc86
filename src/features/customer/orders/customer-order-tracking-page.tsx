import { shipmentTrackingQuery } from '@/data/orders/orders-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { orderRoutes } from './order-routes'
import { PickOrderForTracking } from './tracking/pick-order'
import { AddressCard, ShipmentSummary, TimelineCard } from './tracking/shipment-facts'
import { LiveMapButton, TrackingActions } from './tracking/tracking-actions'
import { NextStepCard, TrackingHeader } from './tracking/tracking-overview'

export function CustomerOrderTrackingPage({ orderId }: { orderId: string | null }) {
  return orderId ? <TrackingPage orderId={orderId} /> : <PickOrderForTracking />
}

function TrackingPage({ orderId }: { orderId: string }) {
  const shipment = usePageData(shipmentTrackingQuery(orderId), { every: 8000 })
  return (
    <AppScaffold title="تتبع الشحنة" onRefresh={shipment.reload}>
      <PageState of={shipment} errorTitle="تعذر تحميل التتبع">
        {tracking => (
          <div className="grid grid-cols-1 gap-4">
            <TrackingHeader tracking={tracking} />
            <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
              <div className="grid grid-cols-1 gap-4">
                <LiveMapButton tracking={tracking} />
                <NextStepCard tracking={tracking} />
                <ShipmentSummary tracking={tracking} />
                <AddressCard address={tracking.address} />
              </div>
              <div className="grid grid-cols-1 gap-4">
                <TimelineCard tracking={tracking} />
                <TrackingActions tracking={tracking} />
                <AppButton
                  outlined
                  label="فتح تفاصيل الطلب والفاتورة"
                  href={orderRoutes.detail(tracking.orderId || orderId)}
                  className="max-w-none"
                />
              </div>
            </div>
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

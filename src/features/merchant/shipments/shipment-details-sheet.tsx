import { formatMoney } from '@/core/format/number'
import { formatDate, parseAppDateTime } from '@/core/time/time'
import { deliveryDay } from '@/data/logistics/delivery-day'
import type { MerchantShipment } from '@/data/merchant/shipments/merchant-shipment'
import { merchantShipmentDetailQuery } from '@/data/merchant/shipments/merchant-shipments-queries'
import { isStopped, shipmentStatusLabel } from '@/data/merchant/shipments/shipment-status'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppCopyButton } from '@/ui/buttons/app-copy-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppTimeline } from '@/ui/layout/app-timeline'
import { ShipmentStageTimeline } from './shipment-stages'

export function ShipmentDetailsSheet({ id, answer }: { id: string } & Asked<void>) {
  const details = usePageData(merchantShipmentDetailQuery(id))
  return (
    <AppDialog
      kind="sheet"
      title={`تفاصيل الشحنة ${details.data?.trackingNumber || id}`}
      onDismiss={() => answer()}
      actions={
        details.data && (
          <AppCopyButton
            named
            outlined
            label="نسخ بيانات الشحنة"
            done="تم نسخ بيانات الشحنة"
            text={textOf(details.data)}
          />
        )
      }
    >
      <PageState of={details} errorTitle="تعذر تحميل تفاصيل الشحنة">
        {shipment => (
          <div className="grid grid-cols-1 gap-3">
            <ShipmentStageTimeline status={shipment.status} />
            <AppFacts
              dense
              blank="-"
              facts={[
                ['الحالة', shipmentStatusLabel(shipment.status)],
                ['رقم الطلب', shipment.orderNumber],
                ['العميل', shipment.customerName],
                ['الهاتف', shipment.customerPhone],
                ['العنوان', shipment.addressText],
                ['المدينة', shipment.cityName],
                ['الفرع', shipment.branchName],
                ['طريقة التسليم', shipment.deliveryMethod],
                ['السائق', shipment.driverName],
                ['شركة الشحن', shipment.shippingCompanyName],
                ifAny('موعد التسليم الجديد', deliveryDay(shipment.scheduledDeliveryAt)),
                ['رسوم التوصيل', formatMoney(shipment.deliveryFee, shipment.currency)],
              ]}
            />
            <h3 className="font-bold">مسار التتبع</h3>
            {shipment.tracking.length ? (
              <AppTimeline
                steps={shipment.tracking.map(({ status, note, createdAt }) => ({
                  title: shipmentStatusLabel(status),
                  note,
                  time: localTime(createdAt),
                  failed: isStopped(status),
                }))}
              />
            ) : (
              <p className="text-muted">لا يوجد سجل تتبع بعد.</p>
            )}
          </div>
        )}
      </PageState>
    </AppDialog>
  )
}

function localTime(text: string) {
  const time = parseAppDateTime(text)
  return time ? formatDate(time, 'yyyy-MM-dd HH:mm') : text
}

const textOf = (shipment: MerchantShipment) =>
  [
    `الشحنة: ${shipment.trackingNumber}`,
    `الطلب: ${shipment.orderNumber}`,
    `الحالة: ${shipmentStatusLabel(shipment.status)}`,
    `العميل: ${shipment.customerName}`,
    `الهاتف: ${shipment.customerPhone}`,
    `العنوان: ${shipment.addressText}`,
  ].join('\n')

import { memo } from 'react'
import { deliveryDay } from '@/data/logistics/delivery-day'
import { isLive, metersLabel, progressOf } from '@/data/logistics/live-tracking'
import type { ShipmentModel } from '@/data/logistics/shipment'
import { deliveryStatusLabel, isClosed, shipmentTitle, statusTone } from '@/data/logistics/shipment-rules'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import { ask } from '@/ui/dialogs/ask'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppActions } from '@/ui/lists/app-actions'
import type { Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import { openLiveTracking } from '../tracking/delivery-live-tracking-page'
import { feeOf, ShipmentDetailsSheet, ShipmentStatusSheet } from './shipment-sheets'
import { useShipmentSteps } from './shipment-steps'

interface OfShipment {
  shipment: ShipmentModel
}

const orderText = ({ orderNumber }: ShipmentModel) => (orderNumber ? `طلب ${orderNumber}` : 'لا يوجد رقم طلب')
const trackingText = ({ trackingNumber }: ShipmentModel) =>
  trackingNumber ? `تتبع: ${trackingNumber}` : 'بدون رقم تتبع'

/** Never the sum alone: a customer would have only that ready for the driver. */
const feeText = (shipment: ShipmentModel) => `رسوم التوصيل ${feeOf(shipment)}`

const newDayOf = ({ scheduledDeliveryAt }: ShipmentModel) =>
  ifAny('موعد التسليم الجديد', deliveryDay(scheduledDeliveryAt))

/** The server's word holds only as long as the position is young: the list may be an old one. */
export const isLiveNow = (shipment: ShipmentModel, now: Date) =>
  shipment.liveTrackingFresh && isLive({ ...shipment, staleAfterSeconds: 150 }, now)

export const StatusChip = ({ shipment: { status } }: OfShipment) => (
  <AppCardStatus label={deliveryStatusLabel(status)} title={deliveryStatusLabel(status)} tone={statusTone(status)} />
)

export const ShipmentCard = memo(({ shipment, now, adminMode }: OfShipment & { now: Date; adminMode: boolean }) => (
  <AppCard label={shipmentTitle(shipment)} padding="px-4 py-3" className="flex flex-col gap-2">
    <div className="flex flex-wrap items-start gap-x-3 gap-y-1">
      <div className="min-w-0 flex-[1_1_6rem]">
        <h3 className="font-bold">{isolate(shipmentTitle(shipment))}</h3>
        <p className="text-sm text-muted">{isolate(orderText(shipment))}</p>
      </div>
      <StatusChip shipment={shipment} />
    </div>
    {adminMode ? (
      <>
        <AppFacts
          dense
          facts={[
            ['العميل', shipment.customerName],
            ['الموقع', shipment.destinationLabel],
            ['السائق', shipment.driverName],
            newDayOf(shipment),
          ]}
        />
        <AdminActions onCard shipment={shipment} />
        <details className="text-sm">
          <summary className="cursor-pointer py-2 font-bold text-primary-ink">بيانات الشحنة والتتبع</summary>
          <div className="flex flex-col gap-2">
            <Particulars shipment={shipment} />
            <LiveTrackingStrip shipment={shipment} now={now} />
          </div>
        </details>
      </>
    ) : (
      <Particulars shipment={shipment} />
    )}
  </AppCard>
))

const Particulars = ({ shipment }: OfShipment) => (
  <>
    <AppFacts
      dense
      facts={[
        ['المتجر', shipment.organizationName],
        ['الفرع', shipment.branchName],
        ['العميل', shipment.customerName],
        ['هاتف العميل', shipment.customerPhone],
        ['الموقع', shipment.destinationLabel],
        ['المسافة / آخر موقع', shipment.distanceText],
        ['السائق', shipment.driverName],
        ifAny('شركة الشحن', shipment.shippingCompanyName),
        newDayOf(shipment),
      ]}
    />
    <p className="mt-auto flex flex-wrap justify-between gap-x-3 text-sm">
      <span className="text-muted">{isolate(trackingText(shipment))}</span>
      <span className="text-muted">{isolate(feeText(shipment))}</span>
    </p>
  </>
)

/** The administration's list where there is room for a table. */
export const adminColumns = (now: Date): Columns<ShipmentModel> => [
  {
    title: 'الشحنة',
    cell: shipmentTitle,
    note: one => (
      <div className="whitespace-nowrap">
        {isolate(orderText(one))}
        <div>{isolate(trackingText(one))}</div>
      </div>
    ),
  },
  { title: 'المتجر', cell: one => one.organizationName, note: one => one.branchName },
  {
    title: 'العميل والموقع',
    cell: one => one.customerName,
    note: one => (
      <div className="min-w-40">
        {isolate(one.customerPhone)}
        <div className="text-sm text-ink">{isolate(one.destinationLabel)}</div>
      </div>
    ),
  },
  {
    title: 'السائق',
    cell: one => one.driverName || one.shippingCompanyName || 'غير محدد',
    note: one => one.liveTrackingActive && <LiveTrackingStrip shipment={one} now={now} />,
  },
  {
    title: 'الحالة',
    cell: one => (
      <div className="w-36 *:rounded-field *:py-1 **:whitespace-normal">
        <StatusChip shipment={one} />
      </div>
    ),
    note: one => <Joined parts={[feeText(one), deliveryDay(one.scheduledDeliveryAt)]} />,
  },
  {
    title: 'الإجراءات',
    cell: one => <AdminActions shipment={one} />,
  },
]

function LiveTrackingStrip({ shipment, now }: OfShipment & { now: Date }) {
  if (!shipment.driverName) return null
  const [state, look] = isLiveNow(shipment, now)
    ? ['موقع مباشر', 'bg-success-soft text-success']
    : shipment.lastLocationAt
      ? ['آخر موقع محفوظ', 'bg-warning-soft text-warning']
      : isClosed(shipment.status)
        ? [deliveryStatusLabel(shipment.status), 'bg-sunken text-muted']
        : ['بانتظار موقع الموصل', 'bg-info-soft text-info']
  return (
    <button
      type="button"
      onClick={() => openLiveTracking(shipment.id)}
      className={cx('min-h-11 min-w-44 rounded-field px-3 py-1 text-start text-xs', look)}
    >
      <b className="block">{state}</b>
      <Joined
        parts={[
          `من الفرع: ${metersLabel(shipment.distanceFromOriginMeters)}`,
          shipment.distanceText && `المتبقي: ${shipment.distanceText}`,
          `التقدم: ${progressOf(shipment)}%`,
        ]}
      />
    </button>
  )
}

/** A card's button is the next step; a table's column has no room for its long name. */
function AdminActions({ shipment, onCard }: OfShipment & { onCard?: boolean }) {
  const { running, next, setStatus } = useShipmentSteps(shipment)
  const showDetails = async () => {
    if (await ask(ShipmentDetailsSheet, { shipment, mode: 'admin' })) openLiveTracking(shipment.id)
  }
  const chooseStatus = async () => {
    const status = await ask(ShipmentStatusSheet, { shipment })
    if (status) await setStatus(status)
  }
  const step = !!next && { label: `الحالة التالية: ${next.label}`, onPress: next.run, busy: !!running }
  return (
    <AppActions
      shown={1}
      className={onCard ? 'flex-wrap' : 'justify-end whitespace-nowrap'}
      actions={[
        onCard && step,
        { label: 'تفاصيل', onPress: showDetails },
        !!shipment.driverName && { label: 'التتبع الحي للموصل', onPress: () => openLiveTracking(shipment.id) },
        { label: 'تحديث الحالة', onPress: chooseStatus, busy: !!running && !next },
        !onCard && step,
      ]}
    />
  )
}

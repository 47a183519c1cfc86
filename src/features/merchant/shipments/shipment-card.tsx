import { memo } from 'react'
import { formatMoney } from '@/core/format/number'
import { deliveryDay } from '@/data/logistics/delivery-day'
import type { MerchantShipment, MerchantShipmentsResponse } from '@/data/merchant/shipments/merchant-shipment'
import { isStopped, shipmentStatusLabel } from '@/data/merchant/shipments/shipment-status'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardMetaList, AppCardStatus } from '@/ui/cards/app-card-details'
import { AppActions } from '@/ui/lists/app-actions'
import type { Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import PhoneIcon from '~icons/material-symbols/call-outline-rounded'
import DayIcon from '~icons/material-symbols/event-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import CityIcon from '~icons/material-symbols/location-on-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import TagIcon from '~icons/material-symbols/tag-rounded'
import DriverIcon from '~icons/material-symbols/two-wheeler-rounded'
import { isCarried, shipmentActions, shipmentTitle } from './shipment-actions'
import { ShipmentStageTimeline } from './shipment-stages'

interface ShipmentCardProps {
  shipment: MerchantShipment
  desk: MerchantShipmentsResponse
  mayShip: boolean
}

const ShipmentStatus = ({ shipment: { status, isFinal } }: { shipment: MerchantShipment }) => (
  <AppCardStatus
    label={shipmentStatusLabel(status)}
    tone={isStopped(status) ? 'error' : isFinal ? 'success' : 'info'}
  />
)

const newDayText = ({ scheduledDeliveryAt, isFinal }: MerchantShipment) =>
  !isFinal && scheduledDeliveryAt && `الموعد الجديد ${deliveryDay(scheduledDeliveryAt)}`

const feeOf = (shipment: MerchantShipment) => formatMoney(shipment.deliveryFee, shipment.currency)

export const shipmentColumns: Columns<MerchantShipment> = [
  { title: 'الشحنة', cell: shipmentTitle, note: one => one.trackingNumber },
  { title: 'العميل', cell: one => one.customerName, note: one => one.customerPhone },
  {
    title: 'الموصل',
    cell: one => one.driverName || one.shippingCompanyName,
    note: one => (one.driverName ? one.shippingCompanyName : null),
  },
  { title: 'الرسوم', cell: feeOf, note: one => one.cityName },
  { title: 'الحالة', cell: one => <ShipmentStatus shipment={one} />, note: newDayText },
]

export const ShipmentCard = memo(({ shipment, desk, mayShip }: ShipmentCardProps) => {
  const { status, driverName } = shipment
  const title = shipmentTitle(shipment)
  const facts = [
    { icon: TagIcon, text: shipment.trackingNumber },
    { icon: PersonIcon, text: shipment.customerName },
    { icon: PhoneIcon, text: shipment.customerPhone },
    { icon: DriverIcon, text: driverName },
    { icon: TruckIcon, text: shipment.shippingCompanyName },
    { icon: CityIcon, text: shipment.cityName },
    { icon: DayIcon, text: newDayText(shipment), colour: 'text-warning' },
  ]

  return (
    <AppCard label={title} padding="px-4 py-3" className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <h2 className="font-bold">{isolate(title)}</h2>
        <ShipmentStatus shipment={shipment} />
      </div>
      <AppCardMetaList lines={facts.filter(fact => fact.text)} />
      <ShipmentStageTimeline status={status} />
      <p className="text-sm">{isolate(`رسوم التوصيل: ${feeOf(shipment)}`)}</p>
      {mayShip && isCarried(shipment) && (
        <p className="text-xs text-muted">{driverName ? `تم إسناد الشحنة إلى ${driverName}` : 'تم إسناد الشحنة'}.</p>
      )}
      <AppActions actions={shipmentActions(shipment, desk, mayShip)} className="mt-auto flex-wrap" />
    </AppCard>
  )
})

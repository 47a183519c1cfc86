import { memo } from 'react'
import { formatMoney } from '@/core/format/number'
import { withStatusLabels } from '@/data/logistics/shipment-rules'
import type { MerchantShipment, MerchantShipmentsResponse } from '@/data/merchant/shipments/merchant-shipment'
import { merchantShipmentsRepository } from '@/data/merchant/shipments/merchant-shipments-repository'
import { isStopped, shipmentStatusLabel } from '@/data/merchant/shipments/shipment-status'
import { afterWrite } from '@/data/query/query-client'
import { askReason } from '@/shell/forms/ask-reason'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardMetaList, AppCardStatus } from '@/ui/cards/app-card-details'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import { AppActions } from '@/ui/lists/app-actions'
import { isolate } from '@/ui/text/isolate'
import PhoneIcon from '~icons/material-symbols/call-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import CityIcon from '~icons/material-symbols/location-on-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import TagIcon from '~icons/material-symbols/tag-rounded'
import DriverIcon from '~icons/material-symbols/two-wheeler-rounded'
import { ShipmentDetailsSheet } from './shipment-details-sheet'
import { AssignShipmentDialog, RescheduleShipmentDialog } from './shipment-dialogs'
import { ShipmentStageTimeline } from './shipment-stages'

interface ShipmentCardProps {
  shipment: MerchantShipment
  desk: MerchantShipmentsResponse
  mayShip: boolean
}

const deliveryPolicy = 'التسليم النهائي للتوصيل يتم من حساب الموصل المسند. أما الاستلام من الفرع يتم من صفحة الطلبات.'

export const ShipmentCard = memo(({ shipment, desk, mayShip }: ShipmentCardProps) => {
  const { status, driverName, isFinal } = shipment
  const title = `طلب ${shipment.orderNumber || shipment.id}`
  const facts = [
    { icon: TagIcon, text: shipment.trackingNumber },
    { icon: PersonIcon, text: shipment.customerName },
    { icon: PhoneIcon, text: shipment.customerPhone },
    { icon: DriverIcon, text: driverName },
    { icon: TruckIcon, text: shipment.shippingCompanyName },
    { icon: CityIcon, text: shipment.cityName },
  ]

  const updateStatus = (to: 'OUT_FOR_DELIVERY' | 'FAILED') =>
    askReason({
      title: shipmentStatusLabel(to),
      message: title,
      label: to === 'FAILED' ? 'سبب فشل التسليم' : 'ملاحظة اختيارية',
      required: to === 'FAILED',
      danger: to === 'FAILED',
      send: note => merchantShipmentsRepository.updateMerchantShipmentStatus(shipment.id, to, note),
      done: 'تم تحديث حالة الشحنة',
      failed(reason) {
        // Mostly the driver has moved the shipment meanwhile.
        afterWrite([['merchant', 'shipments']])
        return withStatusLabels(reason)
      },
    })
  const reschedule = { label: 'إعادة جدولة', onPress: () => ask(RescheduleShipmentDialog, { shipment }) }
  const nextStep =
    (shipment.canAssign && { label: 'إسناد', onPress: () => ask(AssignShipmentDialog, { shipment, desk }) }) ||
    (shipment.canGoOut && { label: 'خارج للتوصيل', onPress: () => updateStatus('OUT_FOR_DELIVERY') }) ||
    (shipment.canReschedule && isStopped(status) && reschedule)
  const isCarried = mayShip && !shipment.canAssign && shipment.isAssigned && !isFinal

  return (
    <AppCard label={title} padding="px-4 py-3" className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <h2 className="font-bold">{isolate(title)}</h2>
        <AppCardStatus
          label={shipmentStatusLabel(status)}
          tone={isStopped(status) ? 'error' : isFinal ? 'success' : 'info'}
        />
      </div>
      <AppCardMetaList lines={facts.filter(fact => fact.text)} />
      <ShipmentStageTimeline status={status} />
      <p className="text-sm">{isolate(`رسوم التوصيل: ${formatMoney(shipment.deliveryFee, shipment.currency)}`)}</p>
      {isCarried && (
        <p className="text-xs text-muted">
          {driverName ? `تم إسناد الشحنة إلى ${driverName}` : 'تم إسناد الشحنة'}. تم تعطيل زر الإسناد حتى لا تُسند لنفس
          الطلب أكثر من مرة.
        </p>
      )}
      <div className="mt-auto flex flex-wrap items-center gap-2">
        {mayShip && nextStep && <AppButton small tone="soft" {...nextStep} />}
        <AppActions
          shown={1}
          actions={[
            { label: 'التفاصيل', onPress: () => ask(ShipmentDetailsSheet, { id: shipment.id }) },
            isCarried && { label: 'تم الإسناد' },
            mayShip && shipment.canReschedule && nextStep !== reschedule && reschedule,
            isCarried && { label: 'التسليم حسب السياسة', onPress: () => showSnack(deliveryPolicy) },
            mayShip && shipment.canFail && { label: 'فشل', danger: true, onPress: () => updateStatus('FAILED') },
          ]}
        />
      </div>
    </AppCard>
  )
})

import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { formatMoney } from '@/core/format/number'
import { exactDateTimeAr, parseAppDateTime, relativeTimeAr } from '@/core/time/time'
import { deliveryDay } from '@/data/logistics/delivery-day'
import { metersLabel } from '@/data/logistics/live-tracking'
import { type ShipmentsMode, shipmentsQuery } from '@/data/logistics/logistics-queries'
import { moneyAtDoor } from '@/data/logistics/money-at-door'
import type { ShipmentModel } from '@/data/logistics/shipment'
import { deliveryStatusLabel, givenAway, isClosed, shipmentTitle, statusFlow } from '@/data/logistics/shipment-rules'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import { useNow } from '@/ui/use-now'
import NavigationIcon from '~icons/material-symbols/navigation-outline-rounded'
import RadarIcon from '~icons/material-symbols/radar'

export const statusChoices = (statuses: string[]) =>
  statuses.map(value => ({ value, label: deliveryStatusLabel(value) }))

export const feeOf = ({ deliveryFee, currency }: ShipmentModel) => formatMoney(deliveryFee, currency)

export function ShipmentStatusSheet({ shipment, answer }: { shipment: ShipmentModel } & Asked<string>) {
  const [chosen, setChosen] = useState<string | null>(null)
  const status = chosen ?? shipment.status
  return (
    <AppDialog
      kind="sheet"
      title="تحديث حالة الشحنة"
      onDismiss={() => answer()}
      actions={<AppButton label="حفظ الحالة" onPress={() => answer(status)} />}
    >
      <p className="mb-3 font-bold">{isolate(shipmentTitle(shipment))}</p>
      <AppDropdown label="الحالة الجديدة" choices={statusChoices(statusFlow)} value={status} onChange={setChosen} />
    </AppDialog>
  )
}

interface DetailsProps extends Asked<'liveMap' | 'navigation'> {
  shipment: ShipmentModel
  mode: ShipmentsMode
}

/** Follows the list while it is open. It answers with where the person wants to go next. */
export function ShipmentDetailsSheet({ shipment: opened, mode, answer }: DetailsProps) {
  const { data } = useQuery({ ...shipmentsQuery(mode), enabled: false })
  const found = data?.find(one => one.id === opened.id && one.shipmentNumber === opened.shipmentNumber)
  const shipment = found ?? opened
  const money = data && !found ? givenAway : moneyAtDoor(shipment)?.text
  const now = useNow()
  const created = parseAppDateTime(shipment.createdAt)
  const located = parseAppDateTime(shipment.lastLocationAt)
  return (
    <AppDialog
      kind="sheet"
      wide
      title="تفاصيل الشحنة"
      onDismiss={() => answer()}
      actions={
        <>
          <AppButton icon={RadarIcon} label="فتح الخريطة الحية للتوصيل" onPress={() => answer('liveMap')} />
          {mode === 'driver' && (
            <AppButton
              outlined
              icon={NavigationIcon}
              label="فتح الملاحة إلى العميل"
              onPress={() => answer('navigation')}
            />
          )}
        </>
      }
    >
      <p className="mb-2 text-lg font-bold">{isolate(shipmentTitle(shipment))}</p>
      <AppFacts
        facts={[
          ['رقم التتبع', shipment.trackingNumber],
          ['الطلب', shipment.orderNumber],
          ['العميل', shipment.customerName],
          ['هاتف العميل', shipment.customerPhone],
          ['المزود', shipment.organizationName],
          ['الفرع', shipment.branchName],
          ['الموقع', shipment.destinationLabel],
          ['المسار من الفرع للعميل', metersLabel(shipment.routeDistanceMeters)],
          ['بعد الموصل عن الفرع', metersLabel(shipment.distanceFromOriginMeters)],
          ['المتبقي للعميل', shipment.distanceText],
          (located || !isClosed(shipment.status)) && [
            'آخر تحديث للموقع',
            located ? relativeTimeAr(located, { now }) : 'بانتظار أول تحديث من الموصل',
          ],
          ['السائق', shipment.driverName],
          ifAny('شركة الشحن', shipment.shippingCompanyName),
          ['الحالة', deliveryStatusLabel(shipment.status)],
          ifAny('موعد التسليم الجديد', deliveryDay(shipment.scheduledDeliveryAt)),
          ['عمر مهمة التوصيل', created && `${relativeTimeAr(created, { now })} — ${exactDateTimeAr(created)}`],
          mode === 'driver' && ['المحادثة', shipment.chatCanSend ? 'متاحة للإرسال' : 'للقراءة فقط بعد التسليم'],
          mode === 'driver' && !isClosed(shipment.status) && ifAny('الدفع', money),
          // A driver could take it for what the customer has to pay.
          ['رسوم التوصيل', feeOf(shipment) + (mode === 'driver' ? ' — دون ثمن الطلب' : '')],
          mode === 'driver' && ifAny('ملاحظات العميل', shipment.notes),
        ]}
      />
    </AppDialog>
  )
}

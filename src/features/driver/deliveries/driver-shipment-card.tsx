import { memo } from 'react'
import { addressOf } from '@/core/routes/address'
import { parseAppDateTime } from '@/core/time/time'
import { deliveryDay } from '@/data/logistics/delivery-day'
import { metersLabel } from '@/data/logistics/live-tracking'
import { moneyAtDoor, moneyLook } from '@/data/logistics/money-at-door'
import type { ShipmentModel } from '@/data/logistics/shipment'
import { isClosed, shipmentNeedsAttention, shipmentTitle } from '@/data/logistics/shipment-rules'
import { isLiveNow, StatusChip } from '@/features/shared/shipments/shipment-card'
import { feeOf, ShipmentDetailsSheet } from '@/features/shared/shipments/shipment-sheets'
import { useShipmentSteps } from '@/features/shared/shipments/shipment-steps'
import { AppButton, type AppButtonProps } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardMeta, AppCardStatus } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import { ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppRelativeTimeBadge } from '@/ui/feedback/app-relative-time-badge'
import { isolate } from '@/ui/text/isolate'
import { useWide } from '@/ui/use-wide'
import BranchIcon from '~icons/material-symbols/account-tree-outline-rounded'
import CallIcon from '~icons/material-symbols/call-outline-rounded'
import ChatIcon from '~icons/material-symbols/chat-outline-rounded'
import DayIcon from '~icons/material-symbols/event-outline-rounded'
import FlagIcon from '~icons/material-symbols/flag-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'
import NavigationIcon from '~icons/material-symbols/navigation-outline-rounded'
import RadarIcon from '~icons/material-symbols/radar'
import RouteIcon from '~icons/material-symbols/route-outline'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'
import { openCustomerMap } from '../navigation/customer-map-sheet'
import { openDriverLiveTracking } from '../tracking/tracking-banner'

export const DriverShipmentCard = memo(({ shipment, now }: { shipment: ShipmentModel; now: Date }) => {
  const { orderNumber, orderId, trackingNumber, chatCanSend, status } = shipment
  const newDay = !isClosed(status) && deliveryDay(shipment.scheduledDeliveryAt)
  const notLocated = isClosed(status) ? undefined : 'بانتظار الموقع'
  const money = isClosed(status) ? undefined : moneyAtDoor(shipment)
  const ageTone = shipmentNeedsAttention(shipment, now) ? 'error' : status === 'DELIVERED' ? 'neutral' : 'info'

  async function showDetails() {
    const next = await ask(ShipmentDetailsSheet, { shipment, mode: 'driver' })
    if (next === 'liveMap') openDriverLiveTracking(shipment.id)
    if (next === 'navigation') await openCustomerMap(shipment)
  }

  return (
    <AppCard label={shipmentTitle(shipment)} padding="px-3 py-2" className="flex flex-col gap-1">
      <div className="flex flex-wrap items-center justify-between gap-x-2 gap-y-1">
        <h3 className="text-lg leading-tight font-bold">{isolate(shipmentTitle(shipment))}</h3>
        <span className="text-sm text-muted">{isolate(orderNumber ? `طلب ${orderNumber}` : 'طلب دون رقم مرجعي')}</span>
        <AppRelativeTimeBadge time={parseAppDateTime(shipment.createdAt)} now={now} tone={ageTone} />
        <StatusChip shipment={shipment} />
        {newDay && <AppCardStatus icon={DayIcon} tone="warning" label={`الموعد الجديد ${newDay}`} />}
      </div>
      {money && <p className={cx('font-bold', moneyLook[money.state])}>{isolate(money.text)}</p>}
      <Recipient shipment={shipment} />
      <div className="flex flex-wrap gap-x-4 gap-y-1">
        <AppCardMeta icon={StoreIcon} text={shipment.organizationName || 'المتجر'} />
        <AppCardMeta icon={BranchIcon} text={shipment.branchName || 'الفرع'} />
        {/* On a phone the details have the rest, so that a whole parcel with its next step is in sight. */}
        <div className="contents max-md:hidden">
          <AppCardMeta
            icon={RouteIcon}
            text={`من الفرع: ${metersLabel(shipment.distanceFromOriginMeters, notLocated)}`}
          />
          <AppCardMeta icon={FlagIcon} text={`للعميل: ${shipment.distanceText || metersLabel(null, notLocated)}`} />
        </div>
      </div>
      <p className="flex flex-wrap justify-between gap-x-3 text-sm">
        {money ? (
          // Never in bold beside the sum at the door: a driver would collect it alone, or from somebody who has paid.
          <span className="text-muted">{isolate(`رسوم التوصيل ${feeOf(shipment)}`)}</span>
        ) : (
          <b className="text-primary-ink">{isolate(`رسوم التوصيل فقط: ${feeOf(shipment)}`)}</b>
        )}
        {trackingNumber && <span className="text-muted">{isolate(`تتبع ${trackingNumber}`)}</span>}
      </p>
      {!chatCanSend && <AppNotice icon={LockIcon}>تم تسجيل التسليم — المحادثة للقراءة فقط.</AppNotice>}
      <div className="mt-auto grid gap-1.5">
        <Steps shipment={shipment} />
        <div className="flex flex-wrap gap-1.5">
          <Tool icon={NavigationIcon} label="ملاحة" onPress={() => openCustomerMap(shipment)} />
          {orderId && (
            <Tool
              icon={ChatIcon}
              label={chatCanSend ? 'دردشة' : 'المحادثة'}
              href={addressOf('/driver/chat', { orderId })}
            />
          )}
          <Tool
            icon={RadarIcon}
            label="تتبع حي"
            tone={isLiveNow(shipment, now) ? 'soft' : 'outline'}
            onPress={() => openDriverLiveTracking(shipment.id)}
          />
          <Tool icon={EyeIcon} label="التفاصيل" onPress={showDetails} />
        </div>
      </div>
    </AppCard>
  )
})

const Tool = (button: AppButtonProps) => (
  <AppButton small outlined {...button} className="flex-[1_1_4rem] px-1! py-0.5! text-xs! *:flex-col *:gap-0" />
)

function Recipient({
  shipment: { customerName, customerPhone, destinationLabel, notes },
}: {
  shipment: ShipmentModel
}) {
  return (
    <div className="rounded-field bg-sunken px-3 pb-1.5">
      <div className="flex flex-wrap items-center justify-between gap-x-3 pt-1 font-bold">
        <span className="min-w-0">{isolate(customerName || 'عميل الطلب')}</span>
        {customerPhone && (
          <a
            href={`tel:${customerPhone.replace(/[^\d+]/g, '')}`}
            className="relative -my-2 inline-flex min-h-11 items-center gap-1 text-primary-ink"
          >
            <CallIcon aria-hidden className="size-5" />
            <bdi dir="ltr">{customerPhone}</bdi>
          </a>
        )}
      </div>
      <p className="leading-snug">{isolate(destinationLabel || 'لم يحدد العميل عنوان التوصيل')}</p>
      {notes && <Notes notes={notes} />}
    </div>
  )
}

/** On a phone two lines of them, and a word that there is more. */
function Notes({ notes }: { notes: string }) {
  const look = 'mt-1 border-t border-line pt-1 text-sm whitespace-pre-line'
  const isWide = useWide()
  if (isWide || (notes.length <= 60 && notes.split('\n').length <= 2)) return <p className={look}>{isolate(notes)}</p>
  return (
    <details className={cx('group', look)}>
      <summary className="list-none [&::-webkit-details-marker]:hidden">
        <span className="line-clamp-2 group-open:line-clamp-none!">{isolate(notes)}</span>
        <b className="text-primary-ink group-open:hidden">المزيد من الملاحظات</b>
      </summary>
    </details>
  )
}

function Steps({ shipment }: { shipment: ShipmentModel }) {
  const { running, accept, next } = useShipmentSteps(shipment)
  if (!next) return null
  return (
    <div className="flex gap-1.5">
      {shipment.status === 'READY_FOR_PICKUP' && !shipment.isAccepted && (
        <AppButton tone="soft" label="قبول" onPress={accept} busy={running === 'accept'} />
      )}
      <AppButton
        label={`الحالة التالية: ${next.label}`}
        onPress={next.run}
        busy={running === 'status'}
        className="max-w-none! min-w-0 flex-1 px-2!"
      />
    </div>
  )
}

/*
 * Shows a driver how live tracking is doing, as a notice handed to the shared tracking page and as
 * a card with a button that opens that page. Both take message, tone and `enable` from the same
 * hook, so they agree. `enable` steers the layout: it is a function only in the states that need
 * the driver's help, and undefined otherwise.
 */
import { openLiveTracking } from '@/features/shared/tracking/delivery-live-tracking-page'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { cx } from '@/ui/cx'
import { AppNotice } from '@/ui/feedback/app-notice'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import SearchingIcon from '~icons/material-symbols/location-searching-rounded'
import MapIcon from '~icons/material-symbols/map-outline-rounded'
import LocatedIcon from '~icons/material-symbols/my-location-rounded'
import SensorsIcon from '~icons/material-symbols/sensors-rounded'
import { useDriverTracking } from './use-driver-tracking'

/**
 * The class names are written out in full because Tailwind finds them by scanning the source;
 * names put together at run time would get no styles.
 */
const inks = { info: 'text-info', warning: 'text-warning', success: 'text-success', danger: 'text-danger' }

export const openDriverLiveTracking = (shipmentId: number) =>
  openLiveTracking(shipmentId, <DriverTrackingRuntimeStatus shipmentId={shipmentId} />)

function DriverTrackingRuntimeStatus({ shipmentId }: { shipmentId: number }) {
  const { message, tone, enable, activeShipment } = useDriverTracking()
  // "It works" would be said of the delivery that is followed, not of the one on this map.
  if (activeShipment && activeShipment.id !== shipmentId && !enable) return null
  // Without `enable` the notice gets neither a label nor a handler, so it only informs.
  return (
    <AppNotice tone={tone} icon={SensorsIcon} actionLabel={enable && 'تفعيل'} onAction={enable}>
      {message}
    </AppNotice>
  )
}

export function DriverLiveTrackingBanner() {
  const { state, message, tone, enable, activeShipment, lastSnapshot } = useDriverTracking()
  const Icon = state === 'live' ? LocatedIcon : SearchingIcon
  const title = activeShipment
    ? `التتبع الحي — ${activeShipment.shipmentNumber || 'المهمة الحالية'}`
    : 'التتبع الحي للمهمة'
  // With no snapshot, or no text in it, an entry is falsy instead of a phrase that lacks its
  // distance.
  const distances = [
    lastSnapshot?.distanceFromOriginText && `من الفرع ${lastSnapshot.distanceFromOriginText}`,
    lastSnapshot?.remainingDistanceText && `متبقي ${lastSnapshot.remainingDistanceText}`,
  ]
  // One button for two places: beside the title while nothing is asked of the driver, otherwise
  // next to the enable button. Without an active shipment there is no map to open and nothing is
  // rendered.
  const map = activeShipment && (
    <AppButton
      small
      outlined
      tone={enable ? 'outline' : 'ghost'}
      icon={MapIcon}
      label="الخريطة الحية"
      className={enable ? 'px-2.5!' : '-my-1.5 px-1.5!'}
      onPress={() => openDriverLiveTracking(activeShipment.id)}
    />
  )
  return (
    <AppCard
      label="التتبع الحي"
      edge={tone === 'danger' ? 'error' : tone}
      padding="px-3 py-1.5"
      className="grid content-center gap-1 text-xs"
    >
      <div className="flex flex-wrap items-center justify-between gap-x-2">
        <div className="min-w-0 flex-[1_1_8rem]">
          <h2 className="flex items-center gap-1 font-bold sm:text-sm">
            <Icon aria-hidden className={cx('size-5 shrink-0', inks[tone])} />
            <span>{isolate(title)}</span>
          </h2>
          <Joined parts={distances} />
        </div>
        {!enable && map}
      </div>
      <p>
        <b className={inks[tone]}>{isolate(message)}</b>
        {activeShipment && !enable && ' أبقِ التطبيق مفتوحًا ليصل موقعك إلى العميل.'}
      </p>
      {enable && (
        <div className="flex flex-wrap gap-2 max-sm:*:grow">
          <AppButton small icon={LocatedIcon} label="تفعيل الموقع" onPress={enable} />
          {map}
        </div>
      )}
    </AppCard>
  )
}

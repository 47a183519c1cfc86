import { openLiveTracking } from '@/features/shared/tracking/delivery-live-tracking-page'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatusList } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import { AppNotice } from '@/ui/feedback/app-notice'
import { isolate } from '@/ui/text/isolate'
import SearchingIcon from '~icons/material-symbols/location-searching-rounded'
import MapIcon from '~icons/material-symbols/map-outline-rounded'
import LocatedIcon from '~icons/material-symbols/my-location-rounded'
import SensorsIcon from '~icons/material-symbols/sensors-rounded'
import { useDriverTracking } from './use-driver-tracking'

const inks = { info: 'text-info', warning: 'text-warning', success: 'text-success', danger: 'text-danger' }

export const openDriverLiveTracking = (shipmentId: number) =>
  openLiveTracking(shipmentId, <DriverTrackingRuntimeStatus shipmentId={shipmentId} />)

function DriverTrackingRuntimeStatus({ shipmentId }: { shipmentId: number }) {
  const { message, tone, enable, activeShipment } = useDriverTracking()
  // "It works" would be said of the delivery that is followed, not of the one on this map.
  if (activeShipment && activeShipment.id !== shipmentId && !enable) return null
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
  const distances = [
    lastSnapshot?.distanceFromOriginText && `من الفرع ${lastSnapshot.distanceFromOriginText}`,
    lastSnapshot?.remainingDistanceText && `متبقي ${lastSnapshot.remainingDistanceText}`,
  ].filter(Boolean)
  return (
    <AppCard
      label="التتبع الحي"
      edge={tone === 'danger' ? 'error' : tone}
      padding="px-3 py-2"
      className="flex items-center gap-2"
    >
      <div className="grid min-w-0 flex-1 grid-cols-1 gap-0.5">
        <h2 className="flex items-center gap-1.5 text-sm font-bold">
          <Icon aria-hidden className={cx('size-5 shrink-0', inks[tone])} />
          <span>{isolate(title)}</span>
        </h2>
        <p className={cx('text-xs font-bold', inks[tone])}>{isolate(message)}</p>
        <AppCardStatusList items={distances.map(label => ({ label }))} />
        {activeShipment && !enable && <p className="text-xs text-muted">أبقِ التطبيق مفتوحًا ليصل موقعك إلى العميل.</p>}
      </div>
      <div className="grid max-w-[45%] gap-1 *:px-2.5">
        {enable && <AppButton small icon={LocatedIcon} label="تفعيل الموقع" onPress={enable} />}
        {activeShipment && (
          <AppButton
            small
            outlined
            icon={MapIcon}
            label="الخريطة الحية"
            onPress={() => openDriverLiveTracking(activeShipment.id)}
          />
        )}
      </div>
    </AppCard>
  )
}

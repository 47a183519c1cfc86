import { decimal } from '@/core/format/amounts'
import { UserFacingError } from '@/core/http/api-exception'
import { coverageReasons } from '@/data/profile/delivery-coverage'
import { addressCoverageQuery } from '@/data/profile/profile-queries'
import type { Coordinates } from '@/platform/position'
import { usePageData } from '@/shell/page/use-page-data'
import type { Place } from '@/shell/places/place-chooser'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardMetaList, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import PhoneIcon from '~icons/material-symbols/call-outline-rounded'
import DeleteIcon from '~icons/material-symbols/delete-outline-rounded'
import CarIcon from '~icons/material-symbols/directions-car-outline-rounded'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import CityIcon from '~icons/material-symbols/location-city-rounded'
import PlaceIcon from '~icons/material-symbols/location-on-outline-rounded'
import MapIcon from '~icons/material-symbols/map-outline-rounded'
import MyLocationIcon from '~icons/material-symbols/my-location-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import RefreshIcon from '~icons/material-symbols/refresh-rounded'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'
import type { EditorState } from './address-editor'

interface LocationStatusProps {
  state: Pick<EditorState, 'locating' | 'locationMessage'>
  isKnown: boolean
  onLocate: () => void
}

export function LocationStatus({ state, isKnown, onLocate }: LocationStatusProps) {
  const usual = isKnown ? 'تم التقاط موقع التوصيل.' : 'سيحاول التطبيق تحديد موقعك تلقائيًا عند إضافة عنوان جديد.'
  return (
    <AppNotice
      live
      tone={isKnown ? 'success' : 'info'}
      icon={isKnown ? PlaceIcon : MyLocationIcon}
      actionLabel="موقعي"
      onAction={onLocate}
      busy={state.locating}
    >
      {state.locationMessage || usual}
    </AppNotice>
  )
}

const factIcons = [PersonIcon, PhoneIcon, CarIcon, CityIcon]

interface KnownDataProps {
  state: Pick<EditorState, 'filling' | 'profileMessage'>
  /** Name, phone, vehicle and place, as far as they are known. */
  facts: readonly string[]
  onRefresh: () => void
}

export function KnownData({ state, facts, onRefresh }: KnownDataProps) {
  const lines = facts.flatMap((text, index) => {
    const icon = factIcons[index]
    return icon && text.trim() ? [{ icon, text: <bdi>{text.trim()}</bdi> }] : []
  })
  return (
    <AppCard label="بيانات من حسابك" className="grid gap-2">
      <div className="flex items-center gap-3">
        <h3 className="flex-1 font-bold">بيانات من حسابك</h3>
        <AppButton small tone="ghost" icon={RefreshIcon} label="تحديث" busy={state.filling} onPress={onRefresh} />
      </div>
      <p className="text-sm text-muted">
        {state.profileMessage || 'نكتب لك الاسم والجوال والسيارة والمدينة من حسابك وموقعك الحالي.'}
      </p>
      <AppCardMetaList lines={lines} />
    </AppCard>
  )
}

interface MapSelectionProps {
  point: Coordinates | null
  isFromDevice: boolean
  locating: boolean
  onLocate: () => void
  onPickOnMap: () => void
  onClear: () => void
}

export function MapSelection({ point, isFromDevice, locating, onLocate, onPickOnMap, onClear }: MapSelectionProps) {
  return (
    <AppCard edge={point ? 'success' : 'neutral'} className="grid gap-4">
      <div className="flex items-start gap-3">
        <AppIconContainer icon={PlaceIcon} tone={point ? 'success' : 'neutral'} />
        <div className="min-w-0">
          <div className="font-bold">{point ? 'تم تحديد موقع التوصيل' : 'حدد موقع التوصيل'}</div>
          <div className="text-sm text-muted">
            {point ? (
              <bdi dir="ltr">
                {point.latitude.toFixed(6)}, {point.longitude.toFixed(6)} ·{' '}
                {isFromDevice ? 'موقع الجهاز' : 'اختيار من الخريطة'}
              </bdi>
            ) : (
              'الأفضل استخدام موقعي تلقائيًا، ويمكنك تعديله يدويًا على الخريطة.'
            )}
          </div>
        </div>
      </div>
      <div className="flex flex-wrap gap-2 *:grow">
        <AppButton
          icon={MyLocationIcon}
          tone="soft"
          label={locating ? 'جاري التحديد...' : 'تحديد موقعي تلقائيًا'}
          onPress={locating ? undefined : onLocate}
        />
        <AppButton outlined icon={MapIcon} label={point ? 'تعديل على الخريطة' : 'فتح الخريطة'} onPress={onPickOnMap} />
        {point && <AppButton outlined icon={DeleteIcon} label="مسح" onPress={onClear} />}
      </div>
    </AppCard>
  )
}

/** Whether deliveries reach the chosen place: asked anew for each, so that the answer always belongs to it. */
export function CoveragePanel({ place: { cityId, districtId } }: { place: Place }) {
  const {
    data: coverage,
    error,
    loading,
    reloading,
    reload,
  } = usePageData({
    ...addressCoverageQuery(cityId ?? 0, districtId),
    enabled: cityId !== null,
  })
  if (cityId === null) return <AppNotice>اختر المحافظة لفحص توفر التوصيل ورسومه.</AppNotice>
  if (loading) return <AppProgressBar label="فحص توفر التوصيل" className="h-1 text-primary" />
  const recheck = (
    <AppIconButton icon={RefreshIcon} label="إعادة الفحص" busy={reloading} onPress={reload} className="-my-2 ms-auto" />
  )
  if (error || !coverage) {
    return (
      <AppCard className="flex items-start gap-3">
        <div>
          <div className="font-bold">{coverageReasons.LEGACY_RECHECK_REQUIRED}</div>
          {error && <div className="text-sm text-muted">{UserFacingError.message(error)}</div>}
        </div>
        {recheck}
      </AppCard>
    )
  }
  const { available, reasonLabel, feeLabel, estimateLabel, minOrderAmount, currency } = coverage
  const colour = available ? 'text-success' : 'text-danger'
  return (
    <AppCard tone={available ? 'success' : 'danger'} className="flex items-start gap-3">
      {available ? (
        <TruckIcon aria-hidden className={`size-6 shrink-0 ${colour}`} />
      ) : (
        <WarningIcon aria-hidden className={`size-6 shrink-0 ${colour}`} />
      )}
      <div className="min-w-0 text-sm">
        <div className={`text-base font-bold ${colour}`}>{available ? 'التوصيل متاح' : 'التوصيل غير متاح'}</div>
        <div>{reasonLabel}</div>
        {feeLabel && (
          <div>
            رسوم التوصيل: <bdi>{feeLabel}</bdi>
          </div>
        )}
        {available && estimateLabel && <div>المدة المتوقعة: {estimateLabel}</div>}
        {minOrderAmount !== null && (
          <div>
            الحد الأدنى للطلب: <bdi>{`${decimal(minOrderAmount)} ${currency}`}</bdi>
          </div>
        )}
      </div>
      {recheck}
    </AppCard>
  )
}

import type { ReactNode } from 'react'
import { parseAppDateTime, relativeTimeAr } from '@/core/time/time'
import {
  type DeliveryLiveTrackingModel,
  isLive,
  isUnderWay,
  metersLabel,
  phaseLabel,
  progressOf,
} from '@/data/logistics/live-tracking'
import { liveTrackingQuery } from '@/data/logistics/logistics-queries'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCardStatus, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppLoadingState } from '@/ui/feedback/states'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'
import { useNow } from '@/ui/use-now'
import SearchingIcon from '~icons/material-symbols/location-searching-rounded'
import LocatedIcon from '~icons/material-symbols/my-location-rounded'
import PrivacyIcon from '~icons/material-symbols/privacy-tip-outline-rounded'
import RefreshIcon from '~icons/material-symbols/refresh-rounded'
import { DeliveryLiveMap } from './delivery-live-map'

const pollEvery = 8000

type Tracking = DeliveryLiveTrackingModel

interface LiveTrackingProps {
  shipmentId: string
  /** For the driver: how the sending of their own position is going. */
  ownStatus?: ReactNode
}

export const openLiveTracking = (shipmentId: string | number, ownStatus?: ReactNode) =>
  void ask(DeliveryLiveTrackingPage, { shipmentId: String(shipmentId), ownStatus })

export const trackingTitle = (tracking: Tracking) => tracking.shipmentNumber || `الشحنة ${tracking.shipmentId}`

function DeliveryLiveTrackingPage({ shipmentId, ownStatus, answer }: LiveTrackingProps & Asked<never>) {
  const snapshot = usePageData(liveTrackingQuery(shipmentId), { every: pollEvery })
  const now = useNow(pollEvery)
  return (
    <AppDialog kind="page" title="التتبع الحي للشحنة" onDismiss={() => answer()}>
      <PageState of={snapshot} loading={<AppLoadingState />}>
        {tracking => {
          const live = isLive(tracking, now)
          return (
            <div className="-mx-1 -mt-2 grid grid-cols-1 gap-3">
              <TrackingHeader tracking={tracking} live={live} now={now}>
                <AppIconButton
                  icon={RefreshIcon}
                  label="تحديث الآن"
                  onPress={snapshot.reload}
                  busy={snapshot.reloading}
                />
              </TrackingHeader>
              {ownStatus}
              <DeliveryLiveMap tracking={tracking} live={live && tracking.fresh} />
              <DistanceSummary tracking={tracking} />
              <TrackingPolicyCard tracking={tracking} />
            </div>
          )
        }}
      </PageState>
    </AppDialog>
  )
}

function TrackingHeader(props: { tracking: Tracking; live: boolean; now: Date; children: ReactNode }) {
  const { tracking, live, now, children } = props
  const time = parseAppDateTime(tracking.lastLocationAt)
  // Nobody is looked for once the trip has ended.
  const isLost = !live && isUnderWay(tracking)
  const tone = live ? 'success' : isLost ? 'warning' : 'neutral'
  return (
    <div className="flex items-center gap-3">
      <AppIconContainer icon={isLost ? SearchingIcon : LocatedIcon} tone={tone} />
      <div className="min-w-0 flex-1 text-sm text-muted">
        <div className="flex flex-wrap items-center gap-x-2">
          <h3 className="text-lg font-bold text-ink">{isolate(trackingTitle(tracking))}</h3>
          {(time || isUnderWay(tracking)) && (
            <>
              <AppCardStatus tone={tone} label={live ? 'موقع مباشر' : 'آخر موقع محفوظ'} />
              <span className="text-xs">{time ? relativeTimeAr(time, { now }) : 'بانتظار أول تحديث من الموصل'}</span>
            </>
          )}
        </div>
        <Joined parts={[tracking.orderNumber && `طلب ${tracking.orderNumber}`, phaseLabel(tracking.phase)]} />
      </div>
      {children}
    </div>
  )
}

function DistanceSummary({ tracking }: { tracking: Tracking }) {
  const progress = progressOf(tracking)
  const distances: [label: string, text: string, meters: number | null][] = [
    ['المسار من الفرع للعميل', tracking.routeDistanceText, tracking.routeDistanceMeters],
    [
      tracking.phase === 'TO_BRANCH' ? 'المتبقي للوصول إلى الفرع' : 'ابتعد الموصل عن الفرع',
      tracking.distanceFromOriginText,
      tracking.distanceFromOriginMeters,
    ],
    ['المتبقي إلى العميل', tracking.remainingDistanceText, tracking.remainingDistanceMeters],
  ]
  return (
    <AppPanel title="تقدم رحلة التوصيل" trailing={<bdi className="font-bold">{progress}%</bdi>}>
      <AppProgressBar label="نسبة التقدم" value={progress} className="h-2.5 text-primary" />
      <dl className="my-3 grid grid-cols-3 gap-2">
        {distances.map(([label, text, meters]) => (
          <div key={label} className="flex flex-col-reverse justify-end rounded-field bg-sunken p-2">
            <dt className="text-xs text-muted">{label}</dt>
            <dd className="font-bold">{text || metersLabel(meters, 'غير متاحة')}</dd>
          </div>
        ))}
      </dl>
      <p className="text-xs text-muted">المسافات هنا بخط مستقيم. الطريق والوقت يظهران في تطبيق الخرائط.</p>
    </AppPanel>
  )
}

function TrackingPolicyCard({ tracking }: { tracking: Tracking }) {
  return (
    <AppPanel title="سياسة التتبع والخصوصية" icon={PrivacyIcon}>
      <p className="text-sm text-muted">
        {
          'يبدأ التتبع بعد إسناد المهمة للموصل وتجهيزها للاستلام، ويتوقف تلقائيًا عند التسليم أو الإلغاء. تظهر نقاط الفرع والموصل والعميل فقط للأطراف المخولة أثناء دورة التوصيل.'
        }
      </p>
      {!tracking.destination.isSnapshotExact && (
        <AppNotice tone="warning" className="mt-3">
          {'لم يُحفظ مكان التسليم مع هذا الطلب. المعروض هو عنوان العميل الافتراضي، وقد يختلف عنه.'}
        </AppNotice>
      )}
    </AppPanel>
  )
}

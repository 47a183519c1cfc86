import { parseAppDateTime } from '@/core/time/time'
import { type DeliveryLiveTrackingModel, isLive, pointOf, progressOf } from '@/data/logistics/live-tracking'
import { adminLiveTrackingQuery } from '@/data/logistics/logistics-queries'
import { FilterBar, FilterChips } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { useSearch } from '@/shell/lists/use-search'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardMetaList, AppCardStatus, AppCardStatusList } from '@/ui/cards/app-card-details'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import { isolate } from '@/ui/text/isolate'
import { useNow } from '@/ui/use-now'
import BranchIcon from '~icons/material-symbols/account-tree-outline-rounded'
import PinIcon from '~icons/material-symbols/location-on-outline-rounded'
import PersonIcon from '~icons/material-symbols/person-outline-rounded'
import RadarIcon from '~icons/material-symbols/radar'
import RefreshIcon from '~icons/material-symbols/refresh-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'
import { openLiveTracking, trackingTitle } from './delivery-live-tracking-page'

const pollEvery = 12_000

type Tracking = DeliveryLiveTrackingModel

const signals = {
  LIVE: { label: 'مباشر', tone: 'success' },
  STALE: { label: 'متأخر', tone: 'warning' },
  WAITING: { label: 'بانتظار الموقع', tone: 'info' },
} as const
type Signal = keyof typeof signals

const signalOf = (tracking: Tracking, now: Date): Signal =>
  isLive(tracking, now) ? 'LIVE' : pointOf(tracking.driver) ? 'STALE' : 'WAITING'

const choices = [
  { value: 'ALL', label: 'الكل' },
  ...Object.entries(signals).map(([value, { label }]) => ({ value, label })),
]

const reportedAt = (tracking: Tracking) => parseAppDateTime(tracking.lastLocationAt)?.getTime() ?? 0

export function AdminDeliveryLiveTrackingPage({ answer }: Asked<never>) {
  const deliveries = usePageData(adminLiveTrackingQuery(), { every: pollEvery })
  const now = useNow(pollEvery)
  const filters = useFilters('live-deliveries', { q: '', signal: 'ALL' })
  const { q, signal } = filters.values
  const found = useSearch(deliveries.data, q, one => [
    ...[one.shipmentNumber, one.orderNumber, one.driver.name, one.organizationName, one.customerName],
    ...[one.origin.label, one.destination.label],
  ])
    .filter(one => signal === 'ALL' || signalOf(one, now) === signal)
    .sort((one, other) => +isLive(other, now) - +isLive(one, now) || reportedAt(other) - reportedAt(one))
  const count = (wanted: Signal) => deliveries.data?.filter(one => signalOf(one, now) === wanted).length ?? 0

  return (
    <AppDialog kind="page" title="مراقبة الموصلين مباشرة" onDismiss={() => answer()}>
      {deliveries.data && (
        <div data-theme="dark" className="mb-3 rounded-card bg-dark-card px-4 py-3 text-ink">
          <AppHeroFigures
            figures={[
              [deliveries.data.length, 'مهام نشطة'],
              [count('LIVE'), 'موقع مباشر', 'text-success'],
              [count('STALE'), 'موقع متأخر', 'text-warning'],
              [count('WAITING'), 'بانتظار الموقع', 'text-info'],
            ]}
          />
        </div>
      )}
      <FilterBar
        filters={filters}
        hint="ابحث بالموصل أو الشحنة أو المتجر أو العميل..."
        action={
          <AppIconButton
            icon={RefreshIcon}
            label="تحديث الآن"
            onPress={deliveries.reload}
            busy={deliveries.reloading}
          />
        }
      >
        <FilterChips label="حالة الموقع" choices={choices} {...filters.field('signal')} />
      </FilterBar>
      <PageState of={deliveries}>
        {() => (
          <AppList
            label="مهام التوصيل"
            steady
            rows={found}
            keyOf={one => one.shipmentId}
            card={one => <AdminTrackingCard tracking={one} signal={signalOf(one, now)} />}
            empty={<AppEmptyState title="لا توجد مهام مطابقة للفلاتر الحالية." />}
          />
        )}
      </PageState>
    </AppDialog>
  )
}

function AdminTrackingCard({ tracking, signal }: { tracking: Tracking; signal: Signal }) {
  const title = trackingTitle(tracking)
  const lines = [
    { icon: StoreIcon, text: tracking.organizationName },
    { icon: PersonIcon, text: tracking.customerName },
    { icon: BranchIcon, text: tracking.origin.label || 'الفرع غير محدد' },
    { icon: PinIcon, text: tracking.destination.label || 'موقع العميل غير محدد' },
  ]
  return (
    <AppCard label={title} className="flex flex-col gap-2">
      <div className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <h3 className="font-bold">{isolate(title)}</h3>
          <p className="text-sm text-muted">{tracking.driver.name || 'لم يحدد اسم الموصل'}</p>
        </div>
        <AppCardStatus {...signals[signal]} />
      </div>
      <AppCardMetaList lines={lines.filter(line => line.text)} />
      <AppCardStatusList
        items={[
          { label: `من الفرع: ${tracking.distanceFromOriginText || 'غير متاح'}` },
          { label: `متبقي: ${tracking.remainingDistanceText || 'غير متاح'}` },
          { label: `التقدم: ${progressOf(tracking)}%` },
        ]}
      />
      <AppButton
        small
        tone="soft"
        icon={RadarIcon}
        label="فتح الخريطة الحية"
        onPress={() => openLiveTracking(tracking.shipmentId)}
        className="mt-auto"
      />
    </AppCard>
  )
}

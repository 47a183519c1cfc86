import { useAuth } from '@/data/auth/auth-controller'
import { driverInboxQuery } from '@/data/chat/chat-queries'
import { type ShipmentStats, shipmentStats } from '@/data/logistics/shipment-rules'
import {
  openFiltersSheet,
  statusItems,
  timeItems,
  useShipmentFilters,
} from '@/features/shared/shipments/shipment-filters'
import { ShipmentResults } from '@/features/shared/shipments/shipment-results'
import { ShipmentSteps } from '@/features/shared/shipments/shipment-steps'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar } from '@/shell/lists/filter-bar'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { useNow } from '@/ui/use-now'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import { DriverLiveTrackingBanner } from '../tracking/tracking-banner'
import { DriverShipmentCard } from './driver-shipment-card'
import { useDriverShipments } from './use-driver-shipments'

export function DriverDeliveriesPage() {
  const isDriver = useAuth(auth => auth.isDriver)
  if (isDriver) return <DriverDashboard />
  return (
    <DashboardShell title="توصيلاتي" area="driver">
      <AppEmptyState
        icon={TruckIcon}
        title="التتبع متاح لحساب الموصل فقط"
        message="سجّل الدخول بالرقم الذي أضافك به المتجر كموصل."
      />
    </DashboardShell>
  )
}

function DriverDashboard() {
  const shipments = useDriverShipments()
  const inbox = usePageData(driverInboxQuery(), { every: 30_000 })
  const now = useNow()
  const { filters, found } = useShipmentFilters('driver', shipments.data, now)
  const refresh = () => Promise.all([shipments.reload(), inbox.reload()])

  return (
    <DashboardShell title="توصيلاتي" area="driver" onRefresh={refresh}>
      <div className="mb-2 grid grid-cols-1 gap-2 xl:grid-cols-2">
        <DriverHeader
          stats={shipments.isComplete ? shipmentStats(shipments.data ?? []) : undefined}
          inbox={inbox.data}
        />
        {/* It comes after the list, and grows with what it has to say. */}
        <div className="grid min-h-21.5">{shipments.isComplete && <DriverLiveTrackingBanner />}</div>
      </div>
      <FilterBar
        filters={filters}
        hint="رقم الطلب، العميل، المتجر أو الموقع..."
        action={
          <AppButton
            tone={filters.count ? 'soft' : 'outline'}
            icon={TuneIcon}
            label={filters.count ? `فلترة (${filters.count})` : 'فلترة'}
            className="px-3! py-0!"
            onPress={() => openFiltersSheet(filters, 'driver')}
          />
        }
      >
        {/* On a phone they stand in the sheet, so that a whole parcel fits below. */}
        <div className="hidden max-w-2xl grid-cols-2 gap-2 md:grid">
          <AppDropdown aria-label="الحالة" choices={statusItems} {...filters.field('status')} />
          <AppDropdown aria-label="الوقت" choices={timeItems} {...filters.field('time')} />
        </div>
      </FilterBar>
      <ShipmentSteps mode="driver">
        <ShipmentResults
          of={shipments}
          found={found}
          filters={filters}
          card={shipment => <DriverShipmentCard shipment={shipment} now={now} />}
        />
      </ShipmentSteps>
    </DashboardShell>
  )
}

function DriverHeader({ stats, inbox }: { stats?: ShipmentStats; inbox?: { unreadCount: number; openCount: number } }) {
  const figures = [
    ['الكل', stats?.total],
    ['قيد التوصيل', stats?.inTransit],
    ['مكتملة', stats?.delivered],
    ['رسائل', inbox?.unreadCount],
  ] as const
  return (
    <section data-theme="dark" className="rounded-card bg-dark-card px-3 py-1.5 text-white/85">
      <div className="flex flex-wrap items-center justify-between gap-x-2">
        <div className="flex-[1_1_8rem] text-xs">
          <h2 className="me-1.5 inline text-sm font-bold text-ink sm:text-base">ملخص التوصيل</h2>
          المهام والحالات والدردشات في مكان واحد.
        </div>
        <AppButton
          small
          tone="soft"
          label={inbox?.openCount ? `دردشات طلباتي (${inbox.openCount})` : 'دردشات طلباتي'}
          href="/driver/chat"
          className="shrink-0 px-2! max-sm:text-xs!"
        />
      </div>
      <dl className="flex flex-wrap justify-between gap-x-3 text-xs md:justify-start md:gap-x-6">
        {figures.map(([label, figure]) => (
          <div key={label} className="flex items-baseline gap-1">
            <dt>{label}</dt>
            <dd className="text-sm font-bold text-ink">{figure ?? '—'}</dd>
          </div>
        ))}
      </dl>
    </section>
  )
}

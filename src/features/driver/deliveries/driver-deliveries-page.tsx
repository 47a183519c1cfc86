import { useAuth } from '@/data/auth/auth-controller'
import { driverInboxQuery } from '@/data/chat/chat-queries'
import { type ShipmentStats, shipmentStats } from '@/data/logistics/shipment-rules'
import { openFiltersSheet, statusItems, useShipmentFilters } from '@/features/shared/shipments/shipment-filters'
import { ShipmentResults } from '@/features/shared/shipments/shipment-results'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar } from '@/shell/lists/filter-bar'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { useNow } from '@/ui/use-now'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import { DriverLiveTrackingBanner } from '../tracking/tracking-banner'
import { DriverShipmentCard } from './driver-shipment-card'
import { useDriverShipments } from './use-driver-shipments'

const timeItems = [
  { value: 'SMART', label: 'أولوية ذكية' },
  { value: 'LAST_HOUR', label: 'آخر ساعة' },
  { value: 'TODAY', label: 'اليوم' },
  { value: 'NEEDS_ATTENTION', label: 'تحتاج متابعة' },
  { value: 'OLDER_24H', label: 'أقدم من ٢٤ ساعة' },
]

export function DriverDeliveriesPage() {
  const isDriver = useAuth(auth => auth.isDriver)
  if (isDriver) return <DriverDashboard />
  return (
    <DashboardShell title="توصيلاتي" area="driver">
      <AppEmptyState
        icon={TruckIcon}
        title="التتبع متاح لحساب الموصل فقط"
        message="سجّل الدخول بحساب موصل مرتبط بملف موصل وصلاحيات التوصيل. لن يتم تشغيل GPS أو إرسال الموقع من حساب عميل أو تاجر."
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
        <div className="grid min-h-28">{shipments.isComplete && <DriverLiveTrackingBanner />}</div>
      </div>
      <FilterBar
        filters={filters}
        hint="رقم الطلب، العميل، المتجر أو الموقع..."
        action={
          <AppButton small outlined icon={TuneIcon} label="فلترة" onPress={() => openFiltersSheet(filters, 'driver')} />
        }
      >
        <div className="grid max-w-2xl grid-cols-2 gap-2">
          <AppDropdown aria-label="الحالة" choices={statusItems} {...filters.field('status')} />
          <AppDropdown aria-label="الوقت" choices={timeItems} {...filters.field('time')} />
        </div>
      </FilterBar>
      <ShipmentResults
        of={shipments}
        found={found}
        filters={filters}
        card={shipment => <DriverShipmentCard shipment={shipment} now={now} />}
      />
    </DashboardShell>
  )
}

function DriverHeader({ stats, inbox }: { stats?: ShipmentStats; inbox?: { unreadCount: number; openCount: number } }) {
  return (
    <AppCommerceHero
      title="ملخص التوصيل"
      subtitle="المهام والحالات والدردشات في مكان واحد."
      className="py-2!"
      trailing={
        <AppButton
          small
          tone="soft"
          label={inbox?.openCount ? `دردشات طلباتي (${inbox.openCount})` : 'دردشات طلباتي'}
          href="/driver/chat"
          className="px-2!"
        />
      }
    >
      <AppHeroFigures
        figures={[
          [stats?.total ?? '—', 'الكل'],
          [stats?.inTransit ?? '—', 'قيد التوصيل'],
          [stats?.delivered ?? '—', 'مكتملة'],
          [inbox?.unreadCount ?? '—', 'رسائل'],
        ]}
      />
    </AppCommerceHero>
  )
}

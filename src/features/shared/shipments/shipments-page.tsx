import { useMemo } from 'react'
import { shipmentsQuery } from '@/data/logistics/logistics-queries'
import { type ShipmentStats, shipmentStats } from '@/data/logistics/shipment-rules'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar } from '@/shell/lists/filter-bar'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { ask } from '@/ui/dialogs/ask'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { useNow } from '@/ui/use-now'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import RadarIcon from '~icons/material-symbols/radar'
import TuneIcon from '~icons/material-symbols/tune-rounded'
import { AdminDeliveryLiveTrackingPage } from '../tracking/admin-delivery-live-tracking-page'
import { adminColumns, ShipmentCard } from './shipment-card'
import { openFiltersSheet, statusItems, useShipmentFilters } from './shipment-filters'
import { ShipmentResults } from './shipment-results'
import { ShipmentSteps } from './shipment-steps'

/** The customer's own shipments, or everybody's for the administration. The driver has a page of the same pieces. */
export function ShipmentsPage({ adminMode = false }: { adminMode?: boolean }) {
  const mode = adminMode ? 'admin' : 'customer'
  const shipments = usePageData(shipmentsQuery(mode), { every: adminMode ? 20_000 : undefined })
  const now = useNow()
  const { filters, found } = useShipmentFilters(mode, shipments.data, now)
  const stats = useMemo(() => shipments.data && shipmentStats(shipments.data), [shipments.data])
  const columns = useMemo(() => (adminMode ? adminColumns(now) : undefined), [adminMode, now])

  return (
    <DashboardShell
      title={adminMode ? 'الشحن والتوصيل' : 'شحناتي'}
      onRefresh={shipments.reload}
      refreshLabel="تحديث"
      actions={
        adminMode && (
          <AppIconButton
            icon={RadarIcon}
            label="مراقبة الموصلين مباشرة"
            onPress={() => ask(AdminDeliveryLiveTrackingPage, {})}
          />
        )
      }
    >
      <ShipmentsHero stats={stats} adminMode={adminMode} />
      <FilterBar filters={filters} hint="رقم الشحنة، العميل، المتجر، الفرع، السائق...">
        <div className="flex max-w-2xl gap-2">
          <AppDropdown
            aria-label="الحالة"
            choices={statusItems}
            {...filters.field('status')}
            className="min-w-0 flex-1"
          />
          <AppButton
            outlined
            icon={TuneIcon}
            label="الفلاتر المتقدمة"
            onPress={() => openFiltersSheet(filters, mode)}
          />
        </div>
      </FilterBar>
      <ShipmentSteps mode={mode}>
        <ShipmentResults
          of={shipments}
          found={found}
          filters={filters}
          columns={columns}
          card={shipment => <ShipmentCard shipment={shipment} now={now} adminMode={adminMode} />}
        />
      </ShipmentSteps>
    </DashboardShell>
  )
}

function ShipmentsHero({ stats, adminMode }: { stats: ShipmentStats | undefined; adminMode: boolean }) {
  const known = (name: keyof ShipmentStats) => stats?.[name] ?? '–'
  return (
    <AppCommerceHero
      low
      icon={TruckIcon}
      title="مراقبة الشحن والتوصيل"
      eyebrow={`الإجمالي ${known('total')}`}
      subtitle={adminMode ? 'متابعة الشحنات على مستوى الجمهورية والفروع والسائقين.' : 'تابع أين وصلت شحناتك.'}
      className="mb-3"
    >
      <AppHeroFigures
        figures={[
          [known('pending'), 'جديدة'],
          [known('pendingOrAssigned'), 'معلقة'],
          [known('readyForPickup'), 'استلام'],
          [known('inTransit'), 'قيد التوصيل'],
          [known('delivered'), 'مكتملة'],
          [known('cancelledOrFailed'), 'ملغاة'],
        ]}
      />
    </AppCommerceHero>
  )
}

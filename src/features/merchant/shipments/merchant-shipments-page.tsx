import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { merchantShipmentsQuery } from '@/data/merchant/shipments/merchant-shipments-queries'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, FilterChips } from '@/shell/lists/filter-bar'
import { type Filters, useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay } from '@/shell/rights/use-rights'
import { AppButton } from '@/ui/buttons/app-button'
import { ask } from '@/ui/dialogs/ask'
import { AppSkeletonBox } from '@/ui/feedback/skeletons'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { useSettled } from '@/ui/fields/use-settled'
import { AppList } from '@/ui/lists/app-list'
import TruckIcon from '~icons/material-symbols/local-shipping-outline-rounded'
import { followOthers } from '../orders/order-work'
import { SummaryLine } from '../summary-line'
import { DriversAndFeePolicyCard } from './drivers-and-fee-policy-card'
import { shipmentActions, showShipment } from './shipment-actions'
import { ShipmentCard, shipmentColumns } from './shipment-card'
import { CreateShipmentDialog } from './shipment-dialogs'

const noFilters = { q: '', status: 'ALL', deliveryMethod: 'ALL' }

const statuses = [
  { value: 'ALL', label: 'كل الحالات' },
  { value: 'CREATED', label: 'منشأة' },
  { value: 'ASSIGNED', label: 'مسندة' },
  { value: 'OUT_FOR_DELIVERY', label: 'خارج للتوصيل' },
  { value: 'DELIVERED', label: 'تم التسليم' },
  { value: 'FAILED', label: 'فشل التسليم' },
  { value: 'CANCELLED', label: 'ملغاة' },
]

const methods = [
  { value: 'ALL', label: 'كل الطرق' },
  { value: 'DELIVERY', label: 'توصيل' },
  { value: 'PICKUP', label: 'استلام من الفرع' },
]

const MethodFilter = ({ filters }: { filters: Filters<typeof noFilters> }) => (
  <AppDropdown label="طريقة التسليم" choices={methods} {...filters.field('deliveryMethod')} />
)

export function MerchantShipmentsPage() {
  const filters = useFilters('merchant-shipments', noFilters)
  const { q, status, deliveryMethod } = filters.values
  const query = useSettled(normalizeDigits(q), 500)
  const shipments = merchantShipmentsQuery({ status, query, deliveryMethod })
  const page = usePageData(shipments, followOthers)
  // Figures, drivers and fees stay while the rows of another filter load.
  const desk = useQuery({ ...shipments, placeholderData: keepPreviousData }).data
  const mayShip = useMay('delivery.shipments.manage', 'manage_shipments')

  return (
    <DashboardShell
      title="الشحن والتوصيل"
      subtitle="إدارة شحنات المتجر من إنشاء الشحنة حتى التسليم أو إعادة الجدولة."
      onRefresh={page.reload}
    >
      <div className="mb-3 grid grid-cols-1 gap-2 empty:hidden">
        {desk ? (
          <>
            <SummaryLine
              title="الشحنات"
              figures={[
                [desk.summary.total, 'إجمالي الشحنات'],
                [desk.summary.outForDelivery, 'خارج للتوصيل'],
                [desk.summary.delivered, 'تم التسليم'],
                [desk.summary.failed, 'فشل التسليم'],
              ]}
              action={
                mayShip && <AppButton small label="إنشاء شحنة" onPress={() => ask(CreateShipmentDialog, { desk })} />
              }
            />
            <DriversAndFeePolicyCard desk={desk} maySetFees={mayShip} />
          </>
        ) : (
          !page.error && (
            <>
              <AppSkeletonBox className="h-14" />
              <AppSkeletonBox className="h-14.5" />
            </>
          )
        )}
      </div>
      <FilterBar filters={filters} hint="ابحث برقم الطلب، العميل، الهاتف، السائق أو رقم التتبع" fields={MethodFilter}>
        <FilterChips label="حالة الشحنة" choices={statuses} {...filters.field('status')} />
      </FilterBar>
      <PageState of={page} errorTitle="تعذر تحميل الشحنات">
        {desk => (
          <AppList
            label="الشحنات"
            steady
            rows={desk.shipments}
            keyOf={shipment => shipment.id}
            columns={shipmentColumns}
            onOpen={showShipment}
            actions={shipment => shipmentActions(shipment, desk, mayShip)}
            cardHeight={250}
            card={shipment => <ShipmentCard shipment={shipment} desk={desk} mayShip={mayShip} />}
            empty={
              <AppEmptyState
                icon={TruckIcon}
                title="لا توجد شحنات"
                message="أنشئ شحنة من الطلبات الجاهزة للتوصيل أو غيّر الفلاتر الحالية."
              />
            }
          />
        )}
      </PageState>
    </DashboardShell>
  )
}

import { useEffect } from 'react'
import { normalizeDigits } from '@/core/phone/yemen-phone'
import { addressOf } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { listedText } from '@/data/maintenance/most-listed'
import { workshopMaintenanceOrdersQuery } from '@/data/maintenance/orders/maintenance-queries'
import { orderColumns } from '@/features/shared/maintenance/order-cards'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { FilterBar, FilterChips, NothingFound } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { AppButton } from '@/ui/buttons/app-button'
import { ask } from '@/ui/dialogs/ask'
import { AppEmptyState } from '@/ui/feedback/states'
import { useSettled } from '@/ui/fields/use-settled'
import { AppList } from '@/ui/lists/app-list'
import AddIcon from '~icons/material-symbols/add-rounded'
import RepairIcon from '~icons/material-symbols/car-repair-outline-rounded'
import { CutNotice } from '../cut-notice'
import { WorkshopPermissionGate } from '../workshop-permission-gate'
import { OpenMaintenanceDialog } from './dialogs/open-maintenance-dialog'

const statuses = [
  { value: '', label: 'كل الحالات' },
  { value: 'DRAFT', label: 'مسودة' },
  { value: 'INSPECTION', label: 'فحص أولي' },
  { value: 'DIAGNOSIS', label: 'تشخيص' },
  { value: 'AWAITING_APPROVAL', label: 'بانتظار العميل' },
  { value: 'APPROVED', label: 'معتمد' },
  { value: 'IN_PROGRESS', label: 'قيد التنفيذ' },
  { value: 'QUALITY_CHECK', label: 'فحص الجودة' },
  { value: 'READY_FOR_DELIVERY', label: 'جاهز للتسليم' },
  { value: 'DELIVERED', label: 'تم التسليم' },
  { value: 'CANCELLED', label: 'ملغي' },
]

const columns = orderColumns()

async function openFromBooking(bookingId = '') {
  const id = await ask<{ bookingId: string }, string>(OpenMaintenanceDialog, { bookingId })
  if (id) go(addressOf('/workshop/maintenance-orders/:id', { id }))
}

export function WorkshopMaintenanceOrdersPage({ bookingId }: { bookingId: string }) {
  const filters = useFilters('workshop-maintenance-orders', { q: '', status: '' })
  const query = useSettled(normalizeDigits(filters.values.q), 500)
  const orders = usePageData(workshopMaintenanceOrdersQuery({ status: filters.values.status, query }), {
    on: anyEvent,
  })

  useEffect(() => {
    if (!bookingId) return
    // Left in the address, it would open the dialog again on every return.
    history.replaceState(history.state, '', location.pathname)
    void openFromBooking(bookingId)
  }, [bookingId])

  return (
    <DashboardShell
      title="أوامر الصيانة"
      subtitle="الفحص والتقدير والتنفيذ والجودة والتسليم وسجل السيارة"
      onRefresh={orders.reload}
    >
      <FilterBar
        filters={filters}
        hint="بحث برقم الأمر أو العميل أو السيارة"
        found={listedText(orders.data)}
        action={
          <WorkshopPermissionGate capability="serviceOrders">
            <AppButton small icon={AddIcon} label="فتح من حجز" onPress={() => openFromBooking()} />
          </WorkshopPermissionGate>
        }
      >
        <FilterChips label="الحالة" choices={statuses} {...filters.field('status')} />
      </FilterBar>
      <PageState of={orders} errorTitle="تعذر تحميل البيانات">
        {rows => (
          <AppList
            label="أوامر الصيانة"
            steady
            rows={rows}
            keyOf={order => order.id}
            columns={columns}
            href={order => addressOf('/workshop/maintenance-orders/:id', { id: order.id })}
            empty={
              filters.active ? (
                <NothingFound />
              ) : (
                <AppEmptyState
                  icon={RepairIcon}
                  title="لا توجد أوامر صيانة"
                  message="افتح أمرًا من حجز سجّل وصول العميل إليه."
                />
              )
            }
          />
        )}
      </PageState>
      <CutNotice rows={orders.data} />
    </DashboardShell>
  )
}

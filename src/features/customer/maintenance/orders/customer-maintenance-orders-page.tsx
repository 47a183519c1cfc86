import { addressOf } from '@/core/routes/address'
import { customerMaintenanceOrdersQuery } from '@/data/maintenance/orders/maintenance-queries'
import { orderColumns } from '@/features/shared/maintenance/order-cards'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { FilterChips } from '@/shell/lists/filter-bar'
import { useFilters } from '@/shell/lists/use-filters'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import RepairIcon from '~icons/material-symbols/car-repair-outline-rounded'

const statuses = [
  { value: '', label: 'كل الحالات' },
  { value: 'AWAITING_APPROVAL', label: 'بانتظار موافقتي' },
  { value: 'IN_PROGRESS', label: 'قيد التنفيذ' },
  { value: 'READY_FOR_DELIVERY', label: 'جاهز للتسليم' },
  { value: 'DELIVERED', label: 'تم التسليم' },
  { value: 'CANCELLED', label: 'ملغي' },
]

const columns = orderColumns({ customerView: true })

export function CustomerMaintenanceOrdersPage() {
  const filters = useFilters('my-maintenance-orders', { status: '' })
  const orders = usePageData(customerMaintenanceOrdersQuery(filters.values.status), { on: anyEvent })
  return (
    <AppScaffold title="أوامر صيانة سيارتي" onRefresh={orders.reload}>
      <div className="mb-3">
        <FilterChips label="تصفية حسب الحالة" choices={statuses} {...filters.field('status')} />
      </div>
      <PageState of={orders} errorTitle="تعذر تحميل البيانات">
        {rows => (
          <AppList
            label="أوامر الصيانة"
            rows={rows}
            keyOf={order => order.id}
            columns={columns}
            href={order => addressOf('/customer/maintenance-orders/:id', { id: order.id })}
            empty={
              <AppEmptyState
                icon={RepairIcon}
                title="لا توجد أوامر صيانة"
                message="بعد وصولك إلى الورشة وفتح أمر الصيانة سيظهر هنا بكل تفاصيله."
              />
            }
          />
        )}
      </PageState>
    </AppScaffold>
  )
}

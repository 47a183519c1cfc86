import { addressOf } from '@/core/routes/address'
import { dateLabel, repairMoney } from '@/data/maintenance/orders/maintenance-labels'
import type { ServiceRecord } from '@/data/maintenance/orders/maintenance-order'
import { vehicleMaintenanceHistoryQuery } from '@/data/maintenance/orders/maintenance-queries'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppList } from '@/ui/lists/app-list'
import type { Columns } from '@/ui/lists/columns'
import HistoryIcon from '~icons/material-symbols/history-rounded'

const columns: Columns<ServiceRecord & { position: number }> = [
  { title: 'الصيانة', cell: record => record.summary || 'صيانة مكتملة' },
  { title: 'تاريخ الخدمة', cell: record => dateLabel(record.serviceDate), sortBy: record => record.serviceDate },
  { title: 'العداد', cell: record => `${record.odometerValue} كم` },
  { title: 'الإجمالي', cell: record => repairMoney(record.totalAmount, record.currency) },
]

export function VehicleMaintenanceHistoryPage({ vehicleId }: { vehicleId: string }) {
  const history = usePageData(vehicleMaintenanceHistoryQuery(vehicleId))
  return (
    <AppScaffold title="سجل صيانة السيارة" onRefresh={history.reload}>
      <PageState of={history} errorTitle="تعذر تحميل البيانات">
        {records => (
          <AppList
            label="سجل صيانة السيارة"
            rows={records}
            keyOf={record => record.position}
            columns={columns}
            href={({ orderId }) =>
              orderId ? addressOf('/customer/maintenance-orders/:id', { id: orderId }) : undefined
            }
            empty={
              <AppEmptyState
                icon={HistoryIcon}
                title="لا يوجد سجل صيانة"
                message="يُنشأ السجل تلقائيًا بعد تسليم أمر صيانة مكتمل."
              />
            }
          />
        )}
      </PageState>
    </AppScaffold>
  )
}

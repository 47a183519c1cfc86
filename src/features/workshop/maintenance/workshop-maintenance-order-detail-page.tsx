import { useState } from 'react'
import { stateOf } from '@/data/maintenance/orders/maintenance-order'
import { workshopMaintenanceOrderQuery } from '@/data/maintenance/orders/maintenance-queries'
import { EstimatesCard, InvoiceCard } from '@/features/shared/maintenance/bill-cards'
import {
  CardColumns,
  MediaCard,
  OrderSummary,
  TextDetailsCard,
  TimelineCard,
  VehicleAndWorkshopCard,
} from '@/features/shared/maintenance/order-cards'
import { DashboardShell } from '@/shell/frame/dashboard-shell'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { useMay } from '@/shell/rights/use-rights'
import { AppTabs } from '@/ui/layout/app-tabs'
import { useManagesBranch } from '../use-manages-branch'
import { useOthersSteps } from '../use-others-steps'
import { OperationalRecordsCard } from './operational-records-card'
import { OrderActions } from './order-actions'
import { OwedOrRefused } from './owed-or-refused'

const sections = [
  { value: 'overview', label: 'الملخص' },
  { value: 'diagnosis', label: 'الفحص والتشخيص' },
  { value: 'estimate', label: 'التقدير والفاتورة' },
  { value: 'execution', label: 'التنفيذ والجودة' },
  { value: 'history', label: 'السجل' },
] as const

export function WorkshopMaintenanceOrderDetailPage({ id }: { id: string }) {
  const page = usePageData(workshopMaintenanceOrderQuery(id), { on: anyEvent })
  useOthersSteps(page.data, stateOf)
  const [section, setSection] = useState<(typeof sections)[number]['value']>('overview')
  const managesBranch = useManagesBranch(page.data?.branch.id)
  const mayManage = useMay('workshop.service_orders.manage') && managesBranch
  return (
    <DashboardShell
      title={`أمر الصيانة ${page.data?.code ?? ''}`}
      subtitle={page.data?.statusLabel || 'دورة الصيانة الكاملة'}
      onRefresh={page.reload}
    >
      <PageState of={page} errorTitle="تعذر تحميل البيانات">
        {order => (
          <div className="grid grid-cols-1 gap-3">
            <CardColumns>
              <VehicleAndWorkshopCard order={order} showCustomer />
              <div className="grid grid-cols-1 gap-3">
                <OwedOrRefused order={order} mayManage={mayManage} />
                {mayManage && <OrderActions order={order} reloading={page.reloading} />}
              </div>
            </CardColumns>
            <AppTabs label="أقسام أمر الصيانة" tabs={sections} value={section} onChange={setSection} />
            <CardColumns>
              {section === 'overview' && <OrderSummary order={order} />}
              {(section === 'overview' || section === 'diagnosis') && <TextDetailsCard order={order} />}
              {section === 'estimate' && (
                <>
                  <EstimatesCard order={order} />
                  <InvoiceCard order={order} />
                </>
              )}
              {section === 'execution' && <OperationalRecordsCard order={order} />}
              {(section === 'diagnosis' || section === 'execution') && <MediaCard order={order} />}
              {section === 'history' && <TimelineCard order={order} />}
            </CardColumns>
          </div>
        )}
      </PageState>
    </DashboardShell>
  )
}

import { dateLabel, estimateStatus, repairMoney } from '@/data/maintenance/orders/maintenance-labels'
import {
  type Estimate,
  type MaintenanceOrder,
  replacementNote,
  type ServiceRecord,
} from '@/data/maintenance/orders/maintenance-order'
import { customerMaintenanceOrderQuery } from '@/data/maintenance/orders/maintenance-queries'
import {
  type EstimateDecision,
  maintenanceOrdersRepository as repository,
} from '@/data/maintenance/orders/maintenance-repository'
import { writingOn } from '@/data/maintenance/versioned'
import { EstimatesCard, InvoiceCard, PaidBeforeCancelling } from '@/features/shared/maintenance/bill-cards'
import {
  CardColumns,
  MediaCard,
  OrderSummary,
  SuspendedWorkshop,
  TextDetailsCard,
  TimelineCard,
  VehicleAndWorkshopCard,
} from '@/features/shared/maintenance/order-cards'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { anyEvent } from '@/shell/page/reloading'
import { usePageData } from '@/shell/page/use-page-data'
import { askReason } from '@/shell/saving/ask-reason'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { ask } from '@/ui/dialogs/ask'
import { AppFacts } from '@/ui/layout/app-facts'
import { Joined } from '@/ui/text/joined'
import StarIcon from '~icons/material-symbols/star-outline-rounded'
import { RatingDialog } from './rating-dialog'

const questions = {
  APPROVE: { title: 'اعتماد التقدير', label: 'ملاحظة اختيارية', done: 'تم اعتماد التقدير' },
  REJECT: {
    title: 'رفض التقدير',
    label: 'سبب الرفض',
    done: 'تم رفض التقدير وإعادته للورشة',
    required: true,
    danger: true,
  },
}

/** The answer names the revision that was shown, so one that arrives meanwhile is never approved unseen. */
function answerEstimate(order: MaintenanceOrder, estimate: Estimate, decision: EstimateDecision) {
  const write = writingOn(
    order,
    id => repository.customerOrder(id),
    now =>
      now.status === 'CANCELLED'
        ? now.statusLabel
        : estimateStatus(now.estimates.find(one => one.id === estimate.id)?.status ?? ''),
  )
  return askReason({
    ...questions[decision],
    message: [
      `الإصدار ${estimate.revisionNumber}`,
      repairMoney(estimate.grandTotal, estimate.currency),
      replacementNote(order, estimate),
    ]
      .filter(Boolean)
      .join(' • '),
    cancelLabel: 'تراجع',
    send: note => write(at => repository.respondToEstimate(at, estimate.id, decision, note)),
  })
}

export function CustomerMaintenanceOrderDetailPage({ id }: { id: string }) {
  const page = usePageData(customerMaintenanceOrderQuery(id), { on: anyEvent })
  return (
    <AppScaffold title={page.data?.code || 'تفاصيل أمر الصيانة'} onRefresh={page.reload}>
      <PageState of={page} errorTitle="تعذر تحميل البيانات">
        {order => (
          <div className="grid grid-cols-1 gap-3">
            <SuspendedWorkshop of={order} />
            <PaidBeforeCancelling order={order} customerView />
            <OrderSummary order={order} />
            {order.status === 'DELIVERED' && !order.isRated && (
              <AppButton
                icon={StarIcon}
                label="تقييم الورشة والفني والخدمة"
                onPress={() => ask(RatingDialog, { orderId: id })}
                className="sm:justify-self-start"
              />
            )}
            <CardColumns>
              <div className="grid grid-cols-1 gap-3">
                {(order.customerComplaint || order.initialInspection || order.diagnosis) && (
                  <TextDetailsCard order={order} />
                )}
                <EstimatesCard
                  order={order}
                  onAnswer={
                    order.workshop.isSuspended
                      ? undefined
                      : (estimate, decision) => answerEstimate(order, estimate, decision)
                  }
                />
                <InvoiceCard order={order} />
              </div>
              <div className="grid grid-cols-1 gap-3">
                <VehicleAndWorkshopCard order={order} />
                {order.serviceRecord && <ServiceRecordCard record={order.serviceRecord} />}
                <MediaCard order={order} />
                <TimelineCard order={order} />
              </div>
            </CardColumns>
          </div>
        )}
      </PageState>
    </AppScaffold>
  )
}

function ServiceRecordCard({ record }: { record: ServiceRecord }) {
  const { nextServiceDate: date, nextServiceOdometer: odometer } = record
  const next = <Joined parts={[date && dateLabel(date), odometer > 0 && `${odometer} كم`]} />
  return (
    <AppPanel title="سجل السيارة">
      <AppFacts
        blank="—"
        facts={[
          ['تاريخ الخدمة', dateLabel(record.serviceDate)],
          ['العداد', `${record.odometerValue} كم`],
          ['الملخص', record.summary],
          ['الصيانة القادمة', date || odometer ? next : ''],
        ]}
      />
    </AppPanel>
  )
}

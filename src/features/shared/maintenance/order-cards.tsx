import type { ReactNode } from 'react'
import { dateLabel, mediaType, repairMoney, timelineLabel } from '@/data/maintenance/orders/maintenance-labels'
import type { MaintenanceOrder } from '@/data/maintenance/orders/maintenance-order'
import { FileCard } from '@/shell/files/file-card'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, type AppCardStatusTone } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppFacts } from '@/ui/layout/app-facts'
import { AppTimeline } from '@/ui/layout/app-timeline'
import type { Columns } from '@/ui/lists/columns'
import { isolate } from '@/ui/text/isolate'
import { Joined } from '@/ui/text/joined'

export type OrderProps = { order: MaintenanceOrder }

const tones = new Map<string, AppCardStatusTone>([
  ['DELIVERED', 'success'],
  ['CANCELLED', 'error'],
  ['REJECTED', 'error'],
  ['AWAITING_APPROVAL', 'warning'],
  ['READY_FOR_DELIVERY', 'primary'],
  ['IN_PROGRESS', 'info'],
  ['QUALITY_CHECK', 'info'],
])

const OrderStatus = ({ order }: OrderProps) => (
  <AppCardStatus label={order.statusLabel} tone={tones.get(order.status)} />
)

/** Until an estimate is approved there is no price, which is not the same as free. */
const totalOf = (order: MaintenanceOrder) =>
  order.total || order.invoice ? repairMoney(order.total, order.currency) : '—'

export const orderColumns = ({ customerView = false } = {}): Columns<MaintenanceOrder> => [
  {
    title: 'رقم الأمر',
    cell: order => order.code || 'أمر صيانة',
    note: order => (customerView ? order.workshop : order.customer).name,
  },
  { title: 'السيارة', cell: order => order.vehicle.shortLabel || '—' },
  { title: 'الإجمالي', cell: totalOf, sortBy: order => order.total },
  { title: 'الحالة', cell: order => <OrderStatus order={order} />, onCard: 'corner' },
]

/** Cards under each other on a phone, two abreast where there is room. */
export const CardColumns = ({ children }: { children: ReactNode }) => (
  <div className="grid grid-cols-1 items-start gap-3 lg:grid-cols-2">{children}</div>
)

export const OrderSummary = ({ order }: OrderProps) => (
  <AppCard>
    <AppFacts
      dense
      blank="—"
      facts={[
        ['رقم الأمر', order.code],
        ['الحالة', <OrderStatus key="status" order={order} />],
        ['العداد عند الدخول', `${order.odometerIn} كم`],
        ['الإجمالي المعتمد', totalOf(order)],
        order.invoice && order.balance > 0 && ['المتبقي', repairMoney(order.balance, order.currency)],
        ['فتح الأمر', dateLabel(order.openedAt)],
      ]}
    />
  </AppCard>
)

const over = ['DELIVERED', 'COMPLETED', 'CANCELLED', 'REJECTED', 'NO_SHOW']

interface SuspendedWorkshopProps {
  of: Pick<MaintenanceOrder, 'workshop' | 'status'> & Partial<Pick<MaintenanceOrder, 'balance'>>
}

/** Said to the customer before any sum that they might pay. */
export function SuspendedWorkshop({ of: { workshop, status, balance = 0 } }: SuspendedWorkshopProps) {
  if (!workshop.isSuspended || (over.includes(status) && balance <= 0)) return null
  return <AppNotice tone="danger">هذه الورشة موقوفة الآن، فلا تدفع لها مبلغًا. تواصل مع الدعم.</AppNotice>
}

export function VehicleAndWorkshopCard({ order, showCustomer }: OrderProps & { showCustomer?: boolean }) {
  const { customer, vehicle } = order
  const plate = (
    <>
      <bdi>{vehicle.plateNumber || '—'}</bdi> / <bdi>{vehicle.vin || '—'}</bdi>
    </>
  )
  return (
    <AppPanel title={showCustomer ? 'العميل والسيارة والفرع' : 'الورشة والسيارة'}>
      <AppFacts
        blank="—"
        facts={[
          showCustomer && ['العميل', `${customer.name || '—'} ${customer.phone}`],
          ['السيارة', vehicle.fullLabel],
          ['اللوحة / VIN', plate],
          ['الورشة والفرع', `${order.workshop.name || '—'} • ${order.branch.name || '—'}`],
          ['الفني الأساسي', order.technician.name || 'لم يُسند بعد'],
        ]}
      />
    </AppPanel>
  )
}

export function TextDetailsCard({ order }: OrderProps) {
  const texts = [
    ['شكوى العميل', order.customerComplaint],
    ['الفحص الأولي', order.initialInspection],
    ['التشخيص', order.diagnosis],
    ['نتيجة الاختبار', order.testResult],
    ['ملاحظات الجودة', order.qualityNotes],
  ].filter(([, text]) => text)
  return (
    <AppPanel stack title="الفحص والتشخيص">
      {texts.map(([heading, text]) => (
        <div key={heading}>
          <h3 className="text-sm font-bold text-muted">{heading}</h3>
          <p className="break-words whitespace-pre-line">{isolate(text)}</p>
        </div>
      ))}
    </AppPanel>
  )
}

export function MediaCard({ order }: OrderProps) {
  if (!order.media.length) return null
  return (
    <AppPanel stack title="صور الصيانة">
      {order.media.map(({ type, caption, file }) => (
        <FileCard
          key={file.id || type + file.fileName}
          file={file}
          note={<Joined parts={[mediaType(type), caption]} />}
        />
      ))}
    </AppPanel>
  )
}

export function TimelineCard({ order }: OrderProps) {
  const steps = order.timeline.map(({ eventCode, actorName, note, createdAt }) => ({
    title: timelineLabel(eventCode),
    note: <Joined parts={[actorName, note]} />,
    time: dateLabel(createdAt),
  }))
  return (
    <AppPanel stack title="السجل الزمني غير القابل للحذف">
      {steps.length ? <AppTimeline steps={steps} /> : <p className="text-muted">لا توجد حركات بعد.</p>}
    </AppPanel>
  )
}

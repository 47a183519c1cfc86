import { counted } from '@/core/format/counted'
import { dateLabel } from '@/data/maintenance/orders/maintenance-labels'
import type { OrderProps } from '@/features/shared/maintenance/order-cards'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppTimeline, type TimelineStep } from '@/ui/layout/app-timeline'
import { Joined } from '@/ui/text/joined'

export function OperationalRecordsCard({ order }: OrderProps) {
  const { warranty, delivery } = order
  const steps: TimelineStep[] = [
    ...order.progressUpdates.map(one => ({ title: one.note || 'تحديث تنفيذ', time: dateLabel(one.createdAt) })),
    ...order.partsUsage.map(one => ({
      title: `${one.productName || 'قطعة مستخدمة'} × ${one.quantity}`,
      note: one.isReturn ? 'إرجاع إلى المخزون' : 'مصروفة من مخزون الورشة',
    })),
    ...order.qualityChecks.map(one => ({
      title: one.passed ? 'اجتاز فحص الجودة' : 'لم يجتز فحص الجودة',
      note: <Joined parts={[one.testResult, one.notes]} />,
      time: dateLabel(one.checkedAt),
      failed: !one.passed,
    })),
  ]
  if (warranty)
    steps.push({ title: `ضمان ${counted(warranty.days, 'يوم', 'أيام')}`, note: warranty.terms || 'دون شروط إضافية' })
  if (delivery) {
    const title = delivery.deliveredAt ? 'تم تسليم المركبة' : 'رمز التسليم صادر'
    steps.push({ title, time: dateLabel(delivery.deliveredAt ?? delivery.otpIssuedAt) })
  }
  return (
    <AppPanel stack title="سجل التنفيذ والجودة">
      {steps.length ? <AppTimeline steps={steps} /> : <p className="text-muted">لا توجد تحديثات تشغيلية بعد.</p>}
    </AppPanel>
  )
}

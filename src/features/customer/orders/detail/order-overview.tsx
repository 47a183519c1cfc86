import { formatMoney } from '@/core/format/number'
import { deliveryDay } from '@/data/logistics/delivery-day'
import { friendlyDate } from '@/data/orders/order-date'
import type { OrderDetail } from '@/data/orders/order-detail'
import { detailLabels } from '@/data/orders/order-labels'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { AppTimeline } from '@/ui/layout/app-timeline'
import SyncIcon from '~icons/material-symbols/sync-rounded'
import { orderStatusIcon } from './order-icons'

export function OrderHeader({ order }: { order: OrderDetail }) {
  const figures: [string, string][] = [
    [detailLabels.status(order.status), 'حالة الطلب الحالية'],
    [formatMoney(order.total, order.currency), 'إجمالي قيمة الطلب'],
    [order.providerName || 'برنتوفا', order.branchName || 'مزود الطلب'],
  ]
  return (
    <AppCommerceHero
      eyebrow={friendlyDate(order.createdAt, 'تاريخ الطلب غير محدد')}
      title={order.orderNumber}
      subtitle="تابع رحلة الطلب، تفاصيل الدفع والتسليم، والفاتورة من شاشة واحدة."
      icon={orderStatusIcon(order.status)}
    >
      <AppHeroFigures figures={figures} />
    </AppCommerceHero>
  )
}

export function JourneyCard({ order }: { order: OrderDetail }) {
  return (
    <AppPanel title="الحالة الآن" trailing={<bdi className="font-bold text-primary-ink">{order.progress}%</bdi>}>
      <AppProgressBar label="الحالة الآن" value={order.progress} className="mt-2 h-2.5 text-primary" />
      {!order.isCalledOff && (
        <p className="mt-3 mb-1 flex items-center gap-1.5 text-sm text-muted">
          <SyncIcon aria-hidden className="size-4 shrink-0" />
          تتحدث الحالة تلقائيًا بدون إعادة تحميل الصفحة.
        </p>
      )}
      <div role="status">
        <AppFacts
          facts={[
            !order.isCalledOff && ifAny('الجهة المسؤولة الآن', order.responsiblePartyLabel),
            // What is to be paid, or why nothing may be, stands in a card of its own above.
            !order.awaitsPayment && ['الخطوة التالية', order.nextStep],
            !order.isOver && ifAny('موعد التسليم', deliveryDay(order.shipment?.expectedAt ?? '')),
          ]}
        />
      </div>
    </AppPanel>
  )
}

export function TimelineCard({ timeline }: Pick<OrderDetail, 'timeline'>) {
  return (
    <AppPanel title="السجل الزمني الموحد">
      {timeline.length ? (
        <AppTimeline
          steps={timeline.map(({ title, description, occurredAt }) => ({
            title,
            note: description,
            time: friendlyDate(occurredAt, ''),
          }))}
        />
      ) : (
        <p className="mt-2 text-muted">لم تُسجل تحديثات إضافية بعد.</p>
      )}
    </AppPanel>
  )
}

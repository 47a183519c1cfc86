import { formatMoney } from '@/core/format/number'
import { friendlyDate } from '@/data/orders/order-date'
import type { OrderDetail } from '@/data/orders/order-detail'
import { detailLabels } from '@/data/orders/order-labels'
import { AppPanel } from '@/ui/cards/app-panel'
import { AppCommerceHero } from '@/ui/commerce/app-commerce-hero'
import { AppHeroFigures } from '@/ui/commerce/app-hero-figures'
import { AppProgressBar } from '@/ui/feedback/app-progress-bar'
import CheckIcon from '~icons/material-symbols/check-rounded'
import SyncIcon from '~icons/material-symbols/sync-rounded'
import { Facts, NoteAndTime } from '../facts'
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
      <p className="mt-3 mb-1 flex items-center gap-1.5 text-sm text-muted">
        <SyncIcon aria-hidden className="size-4 shrink-0" />
        تتحدث الحالة تلقائيًا بدون إعادة تحميل الصفحة.
      </p>
      <Facts
        facts={[
          ['الجهة المسؤولة الآن', order.responsiblePartyLabel],
          ['الخطوة التالية', order.nextStep],
        ]}
      />
    </AppPanel>
  )
}

export function TimelineCard({ timeline }: Pick<OrderDetail, 'timeline'>) {
  return (
    <AppPanel title="السجل الزمني الموحد">
      {timeline.length ? (
        <ol className="mt-3">
          {timeline.map((event, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: events have no name of their own and are only ever added
            <li key={index} className="relative flex gap-3 pb-4 last:pb-0">
              {index < timeline.length - 1 && <span className="absolute start-[0.7rem] top-6 bottom-0 w-px bg-line" />}
              <span className="relative grid size-6 shrink-0 place-items-center rounded-full bg-success text-surface">
                <CheckIcon aria-hidden className="size-4" />
              </span>
              <div className="min-w-0">
                <div className="font-bold">{event.title}</div>
                <NoteAndTime note={event.description} time={event.occurredAt} between=" — " />
              </div>
            </li>
          ))}
        </ol>
      ) : (
        <p className="mt-2 text-muted">لم تُسجل تحديثات إضافية بعد.</p>
      )}
    </AppPanel>
  )
}

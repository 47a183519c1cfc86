import { useRef, useState } from 'react'
import { formatMoney } from '@/core/format/number'
import type { AdminOrder } from '@/data/admin/orders/admin-order'
import { adminOrderDetailQuery } from '@/data/admin/orders/admin-orders-queries'
import { itemText, nextStatuses, orderStatusLook, statusChoiceLabel } from '@/data/admin/orders/order-status'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { PageState } from '@/shell/page/page-state'
import { usePageData } from '@/shell/page/use-page-data'
import { askReason } from '@/shell/saving/ask-reason'
import { useAction } from '@/shell/saving/use-action'
import { AppButton } from '@/ui/buttons/app-button'
import { AppCardStatus } from '@/ui/cards/app-card-details'
import { AppPanel } from '@/ui/cards/app-panel'
import { confirm } from '@/ui/dialogs/confirm'
import { AppNotice } from '@/ui/feedback/app-notice'
import { StaleNotice } from '@/ui/feedback/stale-notice'
import { AppEmptyState } from '@/ui/feedback/states'
import { AppFacts, ifAny } from '@/ui/layout/app-facts'
import { isolate } from '@/ui/text/isolate'
import ReceiptIcon from '~icons/material-symbols/receipt-long-outline-rounded'
import { changeOrderStatus, isFinalStatus, questionOf, reasonHelp, wantsReason } from './change-order-status'
import { OrderPayment } from './order-payment'

export function AdminOrderDetailsPage({ id }: { id: string }) {
  const page = usePageData(adminOrderDetailQuery(id))
  const isStale = page.data && page.error
  return (
    <AppScaffold title="تفاصيل الطلب - الإدارة" onRefresh={page.reload}>
      {isStale && (
        <StaleNotice
          message="تعذر تحديث التفاصيل الآن. يتم عرض آخر بيانات متاحة."
          onRetry={page.reload}
          retrying={page.reloading}
        />
      )}
      <PageState
        of={isStale ? { ...page, error: null } : page}
        loading={<AppNotice live>تتم مزامنة تفاصيل الطلب...</AppNotice>}
      >
        {order =>
          order.id ? (
            <OrderDetails key={order.id} order={order} reload={page.reload} />
          ) : (
            <AppEmptyState icon={ReceiptIcon} title="لا توجد تفاصيل متاحة لهذا الطلب." />
          )
        }
      </PageState>
    </AppScaffold>
  )
}

interface OrderProps {
  order: AdminOrder
  reload: () => Promise<void>
}

function OrderDetails({ order, reload }: OrderProps) {
  return (
    <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
      <AppPanel title={order.number} icon={ReceiptIcon} stack>
        <AppFacts
          facts={[
            ['الحالة', <AppCardStatus key="status" {...orderStatusLook(order.status)} />],
            ['الإجمالي', formatMoney(order.total ?? 0, order.currency, { decimals: 2 })],
            order.paymentStatus !== '' && ['الدفع', <OrderPayment key="payment" order={order} />],
            ifAny('العميل', order.customerName),
            ifAny('الجوال', order.customerPhone),
            ifAny('المزود', order.organizationName),
          ]}
        />
        <StatusButtons order={order} reload={reload} />
      </AppPanel>
      {order.items.length > 0 && (
        <AppPanel title="المنتجات">
          <ul className="divide-y divide-line">
            {order.items.map((item, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: the lines have no identifiers and never move
              <li key={index} className="py-2">
                {isolate(itemText(item))}
              </li>
            ))}
          </ul>
        </AppPanel>
      )}
    </div>
  )
}

type Outcome = Awaited<ReturnType<typeof changeOrderStatus>>

/** The buttons stay as they were from the press until the order has been read again. */
function StatusButtons({ order, reload }: OrderProps) {
  const [move, setMove] = useState<{ from: string; to: string } | null>(null)
  const isMoving = useRef(false)
  const done = (outcome: unknown) => (outcome as Outcome).message || 'تم تحديث الطلب'
  const update = useAction((status: string) => changeOrderStatus(order, status, 'Updated by admin'), { done })

  const questionAbout = (status: string) => ({
    title: 'تحديث حالة طلب منتج',
    message: `ستصبح حالة الطلب ${order.number} «${statusChoiceLabel(status)}».\n${questionOf(order, status)}`,
    danger: true,
  })
  const isSure = (status: string) =>
    !questionOf(order, status) || confirm({ ...questionAbout(status), confirmLabel: 'تحديث الحالة' })

  async function moveTo(status: string) {
    if (isMoving.current) return
    isMoving.current = true
    if (wantsReason(status)) {
      const send = (reason: string) => changeOrderStatus(order, status, reason)
      await askReason({
        ...questionAbout(status),
        help: reasonHelp,
        required: true,
        send,
        done,
        submitLabel: 'تحديث الحالة',
      })
    } else if (await isSure(status)) {
      setMove({ from: order.status, to: status })
      if (await update.run(status)) await reload()
      setMove(null)
    }
    isMoving.current = false
  }

  const steps = nextStatuses(move?.from ?? order.status)
  if (!steps.length) return null
  return (
    <fieldset className="flex min-w-0 flex-wrap gap-2">
      <legend className="mb-2 text-sm text-muted">الحالة الجديدة</legend>
      {steps.map((status, index) => (
        <AppButton
          key={status}
          label={statusChoiceLabel(status)}
          tone={isFinalStatus(status) ? 'danger' : 'primary'}
          outlined={index > 0 || isFinalStatus(status) || status === 'RETURN_REQUESTED'}
          busy={move?.to === status}
          disabled={move !== null && move.to !== status}
          onPress={() => moveTo(status)}
        />
      ))}
    </fieldset>
  )
}

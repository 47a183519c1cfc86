import { useState } from 'react'
import { formatMoney } from '@/core/format/number'
import { ApiException } from '@/core/http/api-exception'
import { appAge } from '@/core/time/time'
import { useAuth } from '@/data/auth/auth-controller'
import { may } from '@/data/auth/rights/member-scope'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { merchantOrdersRepository } from '@/data/merchant/orders/merchant-orders-repository'
import { isPaid, nextOrderStatus, unpaidWarning } from '@/data/merchant/orders/order-rules'
import { orderStatusLabel } from '@/data/merchant/orders/order-status'
import { afterWrite } from '@/data/query/query-client'
import { anyEvent } from '@/shell/page/reloading'
import { useAction } from '@/shell/saving/use-action'
import { showSnack } from '@/ui/feedback/snack'
import { confirmLate } from '../late-dialogs'

/** Colleagues, drivers and customers move the same orders. */
export const followOthers = { every: 30_000, on: anyEvent }

export const useMayAssignDrivers = () =>
  useAuth(
    state =>
      may(state, 'manage_shipments') ||
      (may(state, 'delivery.shipments.manage') && may(state, 'delivery.drivers.manage')),
  )

/** Most orders are fetched by then. */
const usualWait = 2 * 24 * 60 * 60 * 1000

/** It books a sale, and the cash for it, and cannot be taken back: no way to be rid of an order that nobody fetches. */
function confirmHandOver(order: MerchantOrderModel) {
  const unpaid = unpaidWarning(order)
  if (!unpaid && appAge(order.createdAt) < usualWait) return true
  const paysNow = order.isPayAtReceipt && !isPaid(order) && `يدفع ${formatMoney(order.total, order.currency)} الآن.`
  return confirmLate({
    title: unpaid ? 'تسليم طلب لم يُدفع' : 'هل استلم العميل الطلب؟',
    message: [
      unpaid || paysNow,
      `لا يمكن التراجع عن تسجيل التسليم. إن لم يأتِ ${order.customerName} فاطلب من الدعم إلغاء الطلب.`,
    ]
      .filter(Boolean)
      .join('\n'),
    confirmLabel: 'تم التسليم',
    cancelLabel: 'رجوع',
    danger: unpaid !== '',
  })
}

interface StepTexts {
  /** Stands before the new status. */
  done: string
  /** Stands before the reason of a failure. */
  failed?: (isRefusedStep: boolean) => string
}

/** Takes an order one step on. It stays busy until the order is shown in its new state. */
export function useOrderStep(order: MerchantOrderModel, { done, failed }: StepTexts) {
  const [leftStatus, setLeftStatus] = useState('')
  const move = (status: string) =>
    merchantOrdersRepository.updateOrderStatus(order.id, status, { before: order.status })
  const step = useAction(move, {
    done: (_result, status) => done + orderStatusLabel(status),
    lookIn: 'قائمة الطلبات',
    onDone: () => setLeftStatus(order.status),
    onFail(reason, error) {
      const isRefusedStep = error instanceof ApiException && error.statusCode === 400
      showSnack(failed ? `${failed(isRefusedStep)}\n${reason}` : reason, { tone: 'danger' })
      // Mostly somebody else has moved the order meanwhile.
      if (isRefusedStep) afterWrite()
    },
  })
  const next = nextOrderStatus(order)
  const busy = step.busy || leftStatus === order.status

  async function advance(to: string) {
    if (to !== 'DELIVERED' || (await confirmHandOver(order))) await step.run(to)
  }

  return { next, advance: next ? () => void advance(next) : undefined, busy }
}

/** The driver on the order's shipment; one who was just assigned here shows until the shipment is read anew. */
export function useDriverName(onShipment: string) {
  const [assigned, setAssigned] = useState<{ name: string; over: string } | null>(null)
  if (assigned && assigned.over !== onShipment) setAssigned(null)
  const note = (name: string | undefined) => name && setAssigned({ name, over: onShipment })
  return [assigned?.name ?? onShipment, note] as const
}

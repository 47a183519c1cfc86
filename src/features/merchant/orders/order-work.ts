import { useState } from 'react'
import { ApiException } from '@/core/http/api-exception'
import { useAuth } from '@/data/auth/auth-controller'
import { may } from '@/data/auth/rights/member-scope'
import type { MerchantOrderModel } from '@/data/merchant/orders/merchant-order'
import { merchantOrdersRepository } from '@/data/merchant/orders/merchant-orders-repository'
import { nextOrderStatus, unpaidWarning } from '@/data/merchant/orders/order-rules'
import { orderStatusLabel } from '@/data/merchant/orders/order-status'
import { afterWrite } from '@/data/query/query-client'
import { anyEvent } from '@/shell/page/reloading'
import { useAction } from '@/shell/saving/use-action'
import { showSnack } from '@/ui/feedback/snack'

/** Colleagues, drivers and customers move the same orders. */
export const followOthers = { every: 30_000, on: anyEvent }

export const useMayAssignDrivers = () =>
  useAuth(
    state =>
      may(state, 'manage_shipments') ||
      (may(state, 'delivery.shipments.manage') && may(state, 'delivery.drivers.manage')),
  )

/** Fetched when it is asked for: the list shows its rows sooner without it. */
const confirmUnpaid = async (message: string) => {
  const { confirm } = await import('@/ui/dialogs/confirm')
  return confirm({ title: 'تسليم طلب لم يُدفع', message, confirmLabel: 'تم التسليم', danger: true })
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
    const warning = to === 'DELIVERED' && unpaidWarning(order)
    if (warning && !(await confirmUnpaid(warning))) return
    await step.run(to)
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

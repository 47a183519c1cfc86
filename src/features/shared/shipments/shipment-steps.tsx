import { createContext, type ReactNode, useContext, useEffect } from 'react'
import { ApiException } from '@/core/http/api-exception'
import { readShipments, type ShipmentsMode, shipmentsQuery } from '@/data/logistics/logistics-queries'
import { logisticsRepository } from '@/data/logistics/logistics-repository'
import { moneyAtDoor, moneyLook, moneyOnRecord } from '@/data/logistics/money-at-door'
import type { ShipmentModel } from '@/data/logistics/shipment'
import {
  deliveryStatusLabel,
  givenAway,
  isOnTheRoad,
  nextStatus,
  withStatusLabels,
} from '@/data/logistics/shipment-rules'
import { afterWrite, queryClient } from '@/data/query/query-client'
import { showEdit } from '@/data/query/show-edit'
import { usePageData } from '@/shell/page/use-page-data'
import { type ActionOptions, useAction } from '@/shell/saving/use-action'
import { cx } from '@/ui/cx'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import { isolate } from '@/ui/text/isolate'

/** Pages read their list again well within this time, unless the phone slept or has no line. */
const youngFor = 60_000

const StepsContext = createContext<ReturnType<typeof useSteps> | null>(null)

/**
 * Around a list of shipments whose cards move them. The steps are the page's: a card that is scrolled out of sight or
 * filtered away would take its own along, as if the person had left.
 */
export function ShipmentSteps({ mode, children }: { mode: ShipmentsMode; children: ReactNode }) {
  return <StepsContext.Provider value={useSteps(mode)}>{children}</StepsContext.Provider>
}

function useSteps(mode: ShipmentsMode) {
  const list = shipmentsQuery(mode)
  const readStatus = async (id: number) => (await readShipments(mode)).find(one => one.id === id)?.status
  const ending = {
    lookIn: 'حالة الشحنة',
    onFail(message: string, error: unknown) {
      // A driver is refused only what is no longer theirs.
      const isTaken = mode === 'driver' && error instanceof ApiException && [403, 404].includes(error.statusCode ?? 0)
      showSnack(isTaken ? `${givenAway}.` : withStatusLabels(message), { tone: 'danger' })
      // A refusal mostly means that somebody else has moved the shipment.
      afterWrite([['logistics']])
    },
  } satisfies ActionOptions<never, never>

  const accept = useAction((id: number) => logisticsRepository.acceptDriverShipment(String(id)), {
    ...ending,
    done: 'تم قبول الشحنة',
    onDone: (_result, id) => showEdit(list, id, { isAccepted: true }),
  })
  const move = useAction(
    async (id: number, before: string, to: string) => {
      const { data, dataUpdatedAt = 0 } = queryClient.getQueryState(list.queryKey) ?? {}
      const hasMoved = data?.find(one => one.id === id)?.status !== before
      const isOutdated = hasMoved || Math.abs(Date.now() - dataUpdatedAt) > youngFor
      const step = { before, isOutdated, readStatus: () => readStatus(id) }
      await logisticsRepository.updateShipmentStatus(String(id), to, step)
    },
    {
      ...ending,
      done: (_result, _id, _before, to) => `حالة الشحنة الآن: ${deliveryStatusLabel(to)}`,
      onDone: (_result, id, _before, status) => showEdit(list, id, { status }),
    },
  )
  return { mode, accept, move }
}

const afterDelivery =
  'بعد التأكيد ستتحول المحادثة مع العميل والمتجر إلى القراءة فقط، وسيُطلب من العميل تأكيد الاستلام أو الإبلاغ عن مشكلة.'

const moneyOf = (mode: ShipmentsMode, shipment: ShipmentModel) =>
  mode === 'driver' ? moneyAtDoor(shipment) : moneyOnRecord(shipment)

/**
 * It follows the list: the customer at the door may pay, finance find the transfer, or the store call it off, while the
 * driver reads it.
 */
function Money({ mode, shipment: asked }: { mode: ShipmentsMode; shipment: ShipmentModel }) {
  const { data, reload } = usePageData(shipmentsQuery(mode), { every: 10_000 })
  useEffect(() => void reload(), [reload])
  const found = data?.find(one => one.id === asked.id)
  const now = data && mode === 'driver' ? found : (found ?? asked)
  const moved = now ? `حالة الشحنة الآن «${deliveryStatusLabel(now.status)}». ارجع وراجعها أولًا` : givenAway
  const money = now?.status === asked.status ? moneyOf(mode, now) : ({ state: 'missing', text: moved } as const)
  return money && <p className={cx('mb-3 font-bold', moneyLook[money.state])}>{isolate(`${money.text}.`)}</p>
}

const confirmStep = (to: string, mode: ShipmentsMode, shipment: ShipmentModel) =>
  confirm({
    title: to === 'DELIVERED' ? 'تأكيد تسليم الطلب' : 'متابعة الشحنة',
    message: (
      <>
        <Money mode={mode} shipment={shipment} />
        {to === 'DELIVERED' && afterDelivery}
      </>
    ),
    confirmLabel: deliveryStatusLabel(to),
    cancelLabel: 'رجوع',
    danger: moneyOf(mode, shipment)?.state === 'missing',
  })

/** What can be done with one shipment, inside `ShipmentSteps`. */
export function useShipmentSteps(shipment: ShipmentModel) {
  const { id, status } = shipment
  const steps = useContext(StepsContext)
  if (!steps) throw new Error('ShipmentSteps is missing')
  const { mode, accept, move } = steps
  const running = accept.busyWith(id) ? 'accept' : move.busyWith(id) ? 'status' : undefined

  const take = (step: () => Promise<unknown>) => {
    if (running) return
    if (id) return step()
    showSnack('تعذر تحديد رقم هذه الشحنة. حدّث القائمة ثم حاول مرة أخرى.', { tone: 'danger' })
  }
  async function setStatus(to: string) {
    if (to === status) return afterWrite([['logistics']])
    // The driver stands in the store then and has read it on the card; the office sees neither.
    const isUnpaid = mode === 'admin' && moneyOnRecord(shipment)?.state === 'missing'
    const leavesUnpaid = isUnpaid && isOnTheRoad(to) && !isOnTheRoad(status)
    if ((to === 'DELIVERED' || leavesUnpaid) && !(await confirmStep(to, mode, shipment))) return
    await take(() => move.run(id, status, to))
  }

  const next = nextStatus(status)
  return {
    running,
    setStatus,
    accept: () => take(() => accept.run(id)),
    /** Nothing where the shipment has no next step. */
    next: next && { label: deliveryStatusLabel(next), run: () => setStatus(next) },
  }
}

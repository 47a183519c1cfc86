import { create } from 'zustand'
import { ApiException } from '@/core/http/api-exception'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { readShipments, type ShipmentsMode, shipmentsQuery } from '@/data/logistics/logistics-queries'
import { logisticsRepository } from '@/data/logistics/logistics-repository'
import type { ShipmentModel } from '@/data/logistics/shipment'
import { nextStatus, statusLabel, withStatusLabels } from '@/data/logistics/shipment-rules'
import { afterWrite, queryClient } from '@/data/query/query-client'
import { useAction } from '@/shell/saving/use-action'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'

/** The shipments that are being changed. Not a card's own state: a card is drawn anew when its list is sorted. */
const useInFlight = create<Record<number, 'accept' | 'status' | undefined>>(() => ({}))

const confirmDelivered = () =>
  confirm({
    title: 'تأكيد تسليم الطلب',
    message:
      'بعد التأكيد ستتحول المحادثة مع العميل والمتجر إلى القراءة فقط، وسيُطلب من العميل تأكيد الاستلام أو الإبلاغ عن مشكلة.',
    confirmLabel: 'تم التسليم',
    cancelLabel: 'رجوع',
  })

export function useShipmentActions({ id, status }: ShipmentModel, mode: ShipmentsMode) {
  const running = useInFlight(all => all[id])
  const onFail = (message: string, error: unknown) => {
    // A driver is refused only what is no longer theirs.
    const isTaken = mode === 'driver' && error instanceof ApiException && [403, 404].includes(error.statusCode ?? 0)
    showSnack(isTaken ? 'أُسندت هذه الشحنة إلى ناقل آخر.' : withStatusLabels(message), { tone: 'danger' })
    // A refusal mostly means that somebody else has moved the shipment.
    afterWrite([['logistics']])
  }

  const readNow = async () => (await readShipments(mode)).find(one => one.id === id)
  // After a lost reply the card already shows the step as taken, so "try again" would be the wrong thing to say.
  const accept = useAction(
    () =>
      writeOrConfirm(
        () => logisticsRepository.acceptDriverShipment(String(id)),
        async () => (await readNow())?.isAccepted,
      ),
    { done: 'تم قبول الشحنة', onFail },
  )
  const move = useAction(
    (to: string) =>
      logisticsRepository.updateShipmentStatus(String(id), to, { readStatus: async () => (await readNow())?.status }),
    { done: (_result, to) => `حالة الشحنة الآن: ${statusLabel(to)}`, onFail },
  )

  async function runAction(kind: 'accept' | 'status', action: () => Promise<boolean>) {
    if (useInFlight.getState()[id]) return
    if (!id) return showSnack('تعذر تحديد رقم هذه الشحنة. حدّث القائمة ثم حاول مرة أخرى.', { tone: 'danger' })
    useInFlight.setState({ [id]: kind })
    try {
      if (await action()) await queryClient.refetchQueries(shipmentsQuery(mode), { cancelRefetch: false })
    } finally {
      useInFlight.setState({ [id]: undefined })
    }
  }

  async function setStatus(to: string) {
    if (to === status) return afterWrite([['logistics']])
    if (to === 'DELIVERED' && !(await confirmDelivered())) return
    await runAction('status', () => move.run(to))
  }

  const next = nextStatus(status)
  return {
    running,
    setStatus,
    accept: () => runAction('accept', accept.run),
    /** Nothing where the shipment has no next step. */
    next: next && { label: statusLabel(next), run: () => setStatus(next) },
  }
}

import { useRef, useState } from 'react'
import {
  type BookingSlot,
  type CopyPlan,
  type CopyTally,
  copySlots,
  tallyText,
} from '@/data/workshop/operations/booking-slot'
import { workshopOperationsRepository } from '@/data/workshop/operations/operations-repository'
import { useAction } from '@/shell/saving/use-action'
import { ask } from '@/ui/dialogs/ask'
import { showSnack } from '@/ui/feedback/snack'
import { CopyBookingSlotsDialog } from './copy-booking-slots-dialog'

/** Copies a day's slots to other days, and tells how far it has come. */
export function useSlotCopy() {
  const [percent, setPercent] = useState(0)
  const tally = useRef<CopyTally>({ created: 0, skipped: 0 })

  const copy = useAction(
    (slots: BookingSlot[], plan: CopyPlan) => {
      const note = (soFar: CopyTally) => {
        tally.current = soFar
        setPercent((100 * (soFar.created + soFar.skipped)) / (slots.length * plan.repeatDays))
      }
      note({ created: 0, skipped: 0 })
      return copySlots(slots, plan, body => workshopOperationsRepository.copyBookingSlot(body), note)
    },
    { done: tallyText, onFail: reason => showSnack(`${tallyText(tally.current)} ${reason}`, { tone: 'danger' }) },
  )

  async function start(ofDay: BookingSlot[], day: string) {
    // One that is booked can only be closed, and must not come back each day as a free one.
    const slots = ofDay.filter(slot => slot.status !== 'CLOSED')
    if (!slots.length) return showSnack('لا توجد مواعيد في هذا اليوم لنسخها.')
    const plan = await ask(CopyBookingSlotsDialog, { day })
    if (plan) await copy.run(slots, plan)
  }

  return { start, busy: copy.busy, percent }
}

import { type ReactElement, useState } from 'react'
import { parseTypedNumber } from '@/core/format/number'
import { personalDraft } from '@/data/auth/personal-draft'
import type { MaintenanceOrder } from '@/data/maintenance/orders/maintenance-order'
import { workshopMaintenanceOrderQuery } from '@/data/maintenance/orders/maintenance-queries'
import { maintenanceOrdersRepository, type SeenOrder } from '@/data/maintenance/orders/maintenance-repository'
import { type VersionedWrite, writingOn } from '@/data/maintenance/versioned'
import { queryClient } from '@/data/query/query-client'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { useFields } from '@/ui/fields/use-fields'

type Step = { order: MaintenanceOrder; write: VersionedWrite<SeenOrder> }

/** What the dialog of one step of a repair is given. */
export type StepProps = Step & Asked<true>

/** What it reads after a conflict is also what the page and the open dialog show from then on. */
export const writerOf = (order: SeenOrder) =>
  writingOn(order, async id => {
    const now = await maintenanceOrdersRepository.workshopOrder(id)
    queryClient.setQueryData(workshopMaintenanceOrderQuery(id).queryKey, now)
    return now
  })

export const askStep = (dialog: (props: StepProps) => ReactElement, order: MaintenanceOrder) =>
  ask<Step, true>(dialog, { order, write: writerOf(order) })

/**
 * The form of a step, and its writer. What was typed outlives a reload, and the camera pushing the app out of memory.
 * So does the order as it stood when the step was sent: whether that was saved can be asked only of that version, and on
 * a newer one the same payment would be a second.
 */
export function useStep<Values extends object>(
  { order, write }: Step,
  step: string,
  initial: Values,
  checks?: Parameters<typeof useFields<Values>>[1],
) {
  const [{ draft, sentOn, writeAgain }] = useState(() => {
    const key = `brintova.repair.${order.id}.${step}`
    const draft = personalDraft<Values>(key)
    const sentOn = personalDraft<SeenOrder>(`${key}.order`)
    return { draft, sentOn, writeAgain: draft.sent() ? writerOf({ ...order, ...sentOn.read() }) : write }
  })
  const form = useFields(initial, checks, { draft })
  const writeNow: typeof write = send =>
    (form.isRestored ? writeAgain : write)(at => {
      sentOn.keep({ id: at.id, statusVersion: at.statusVersion, payments: at.payments })
      return send(at)
    })
  return { form, write: writeNow }
}

/** The number in a field that has passed its check; an empty optional one is zero. */
export const numberIn = (text: string) => parseTypedNumber(text) ?? 0

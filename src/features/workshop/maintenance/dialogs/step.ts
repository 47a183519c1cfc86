import type { ReactElement } from 'react'
import { parseTypedNumber } from '@/core/format/number'
import { personalDraft } from '@/data/auth/personal-draft'
import type { MaintenanceOrder } from '@/data/maintenance/orders/maintenance-order'
import { maintenanceOrdersRepository } from '@/data/maintenance/orders/maintenance-repository'
import { type VersionedWrite, writingOn } from '@/data/maintenance/versioned'
import { type Asked, ask } from '@/ui/dialogs/ask'

type Step = { order: MaintenanceOrder; write: VersionedWrite }

/** What the dialog of one step of a repair is given. */
export type StepProps = Step & Asked<true>

export const writerOf = (order: MaintenanceOrder) =>
  writingOn(order, id => maintenanceOrdersRepository.workshopOrder(id))

export const askStep = (dialog: (props: StepProps) => ReactElement, order: MaintenanceOrder) =>
  ask<Step, true>(dialog, { order, write: writerOf(order) })

/** What was typed for a step outlives a reload, and the camera pushing the app out of memory. */
export const draftOf = <Values extends object>(order: MaintenanceOrder, step: string) => ({
  draft: personalDraft<Values>(`brintova.repair.${order.id}.${step}`),
})

/** The number in a field that has passed its check; an empty optional one is zero. */
export const numberIn = (text: string) => parseTypedNumber(text) ?? 0

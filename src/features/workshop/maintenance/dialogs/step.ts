import type { ReactElement } from 'react'
import { parseTypedNumber } from '@/core/format/number'
import { personalDraft } from '@/data/auth/personal-draft'
import { type MaintenanceOrder, stateOf } from '@/data/maintenance/orders/maintenance-order'
import { workshopMaintenanceOrderQuery } from '@/data/maintenance/orders/maintenance-queries'
import { maintenanceOrdersRepository } from '@/data/maintenance/orders/maintenance-repository'
import { type Versioned, type VersionedWrite, writingOn } from '@/data/maintenance/versioned'
import { queryClient } from '@/data/query/query-client'
import { type Asked, ask } from '@/ui/dialogs/ask'
import { useFields } from '@/ui/fields/use-fields'

type Step = { order: MaintenanceOrder; write: VersionedWrite<Versioned> }

/** What the dialog of one step of a repair is given. */
export type StepProps = Step & Asked<true>

/** What it reads after a conflict is also what the page and the open dialog show from then on. */
export const writerOf = (order: MaintenanceOrder) =>
  writingOn(
    order,
    async id => {
      const now = await maintenanceOrdersRepository.workshopOrder(id)
      // The page's own copy is handed back, so that its next step knows that this one was written on it.
      return queryClient.setQueryData(workshopMaintenanceOrderQuery(id).queryKey, now) ?? now
    },
    stateOf,
  )

export const askStep = (dialog: (props: StepProps) => ReactElement, order: MaintenanceOrder) =>
  ask<Step, true>(dialog, { order, write: writerOf(order) })

/** The form of a step. What was typed outlives a reload, and the camera pushing the app out of memory. */
export const useStep = <Values extends object>(
  { order }: Step,
  step: string,
  initial: Values,
  checks?: Parameters<typeof useFields<Values>>[1],
) => useFields(initial, checks, { draft: personalDraft<Values>(`brintova.repair.${order.id}.${step}`) })

/** The number in a field that has passed its check; an empty optional one is zero. */
export const numberIn = (text: string) => parseTypedNumber(text) ?? 0

import { useLayoutEffect } from 'react'
import { restSteps, useStepsResting } from '@/shell/page/step-rest'
import { AppButton } from '@/ui/buttons/app-button'
import type { RowAction } from '@/ui/lists/app-actions'

export interface Step extends RowAction {
  /** The step that most likely comes next: the one filled button. */
  next?: boolean
}

/** Everything that can be done with a booking or an order now. While one step runs, all rest. */
export function StepButtons({ steps }: { steps: readonly (Step | false)[] }) {
  const offered = steps.filter(step => !!step)
  const next = offered.find(step => step.next)
  const isResting = useStepsResting()
  const isBusy = isResting || offered.some(step => step.busy)
  // As a clean-up, so that they rest when another step takes the filled button's place, and not when the page opens.
  useLayoutEffect(() => (next?.label ? restSteps : undefined), [next?.label])
  const button = (step: Step) => (
    <AppButton
      key={step.label}
      small={step !== next}
      outlined={step !== next}
      tone={step.danger ? 'danger' : undefined}
      label={step.label}
      href={step.href}
      busy={step.busy}
      disabled={isBusy}
      onPress={step.onPress && (() => step.onPress?.())}
      className={step === next ? 'max-sm:w-full' : undefined}
    />
  )
  if (!offered.length) return null
  return (
    <div className="flex flex-wrap items-center gap-2">
      {next && button(next)}
      {offered.filter(step => step !== next).map(button)}
    </div>
  )
}

import { AppButton } from '@/ui/buttons/app-button'
import type { RowAction } from '@/ui/lists/app-actions'

export interface Step extends RowAction {
  /** The step that most likely comes next: the one filled button. */
  next?: boolean
}

interface StepButtonsProps {
  steps: readonly (Step | false)[]
  /** What they are about is only just loading. */
  disabled?: boolean
}

/** Everything that can be done with a booking or an order now. While one step runs, all rest. */
export function StepButtons({ steps, disabled }: StepButtonsProps) {
  const offered = steps.filter(step => !!step)
  const next = offered.find(step => step.next)
  const isBusy = disabled || offered.some(step => step.busy)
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

import { AppIconButton } from '@/ui/buttons/app-button'
import AddIcon from '~icons/material-symbols/add-rounded'
import RemoveIcon from '~icons/material-symbols/remove-rounded'

interface AppStepperProps {
  /** What is counted, for screen readers. */
  label: string
  value: number
  min?: number
  max?: number
  onChange?: (value: number) => void
}

export function AppStepper({ label, value, min = 0, max = Infinity, onChange }: AppStepperProps) {
  const step = (to: number) => (onChange && to >= min && to <= max ? () => onChange(to) : undefined)
  return (
    <div
      role="group"
      aria-label={label}
      className="inline-flex items-center rounded-full border border-line bg-surface"
    >
      <AppIconButton icon={RemoveIcon} label={`إنقاص ${label}`} onPress={step(value - 1)} />
      <output className="grid min-w-8 place-items-center font-bold">{value}</output>
      <AppIconButton icon={AddIcon} label={`زيادة ${label}`} onPress={step(value + 1)} />
    </div>
  )
}

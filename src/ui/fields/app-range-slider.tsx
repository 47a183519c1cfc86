import { cx } from '@/ui/cx'
import { useControlled } from './use-controlled'

interface AppRangeSliderProps {
  min: number
  max: number
  step?: number
  value: readonly [number, number]
  onChange?: (value: [number, number]) => void
  fromLabel: string
  toLabel: string
}

// Two native sliders lie on one another, so only their handles may take presses.
const handle =
  '[&::-webkit-slider-thumb]:pointer-events-auto [&::-webkit-slider-thumb]:size-7 [&::-webkit-slider-thumb]:appearance-none [&::-webkit-slider-thumb]:rounded-full [&::-webkit-slider-thumb]:border-4 [&::-webkit-slider-thumb]:border-solid [&::-webkit-slider-thumb]:border-surface [&::-webkit-slider-thumb]:bg-primary [&::-webkit-slider-thumb]:shadow-raised [&::-moz-range-thumb]:pointer-events-auto'

/** Two ends of a span on one line; neither passes the other. */
export function AppRangeSlider({ min, max, step, value, onChange, fromLabel, toLabel }: AppRangeSliderProps) {
  const [from, to] = value
  const controlled = useControlled()
  const share = (part: number) => `${(part / (max - min || 1)) * 100}%`
  const slider = (label: string, own: number, change: (moved: number) => [number, number]) => (
    <input
      type="range"
      min={min}
      max={max}
      step={step}
      value={own}
      disabled={!onChange}
      aria-label={label}
      onChange={controlled(event => onChange?.(change(Number(event.target.value))))}
      className={cx('pointer-events-none absolute inset-0 w-full appearance-none bg-transparent', handle)}
    />
  )
  return (
    <div className={cx('relative h-12', !onChange && 'opacity-50')}>
      <div className="absolute inset-x-3.5 top-1/2 h-1.5 -translate-y-1/2 rounded-full bg-muted/25">
        <div
          className="absolute inset-y-0 rounded-full bg-primary"
          style={{ insetInlineStart: share(from - min), insetInlineEnd: share(max - to) }}
        />
      </div>
      {slider(fromLabel, from, moved => [Math.min(moved, to), to])}
      {slider(toLabel, to, moved => [from, Math.max(moved, from)])}
    </div>
  )
}

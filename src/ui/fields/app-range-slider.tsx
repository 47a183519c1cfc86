interface AppRangeSliderProps {
  min: number
  max: number
  step?: number
  value: readonly [number, number]
  onChange?: (value: [number, number]) => void
  fromLabel: string
  toLabel: string
}

const thumb =
  '[&::-webkit-slider-thumb]:pointer-events-auto [&::-moz-range-thumb]:pointer-events-auto pointer-events-none absolute inset-0 w-full appearance-none bg-transparent'

/** Two ends of a span on one line; neither passes the other. */
export function AppRangeSlider({ min, max, step, value, onChange, fromLabel, toLabel }: AppRangeSliderProps) {
  const [from, to] = value
  const share = (of: number) => `${((of - min) / (max - min || 1)) * 100}%`
  const shared = { type: 'range', min, max, step, disabled: !onChange, className: `range ${thumb}` }
  return (
    <div className="relative h-12">
      <span className="absolute inset-x-3 top-1/2 h-1.5 -translate-y-1/2 rounded-full bg-sunken" />
      <span className="absolute inset-x-3 top-1/2 h-1.5 -translate-y-1/2">
        <span
          className="absolute inset-y-0 rounded-full bg-primary"
          style={{ insetInlineStart: share(from), insetInlineEnd: `calc(100% - ${share(to)})` }}
        />
      </span>
      <input
        {...shared}
        aria-label={fromLabel}
        value={from}
        onChange={event => onChange?.([Math.min(Number(event.target.value), to), to])}
      />
      <input
        {...shared}
        aria-label={toLabel}
        value={to}
        onChange={event => onChange?.([from, Math.max(Number(event.target.value), from)])}
      />
    </div>
  )
}

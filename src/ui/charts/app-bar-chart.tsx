import { type PointerEvent, useState } from 'react'
import { cx } from '@/ui/cx'
import { ChartFrame, type ChartProps, chartNumber, GridLines } from './chart-frame'
import { barAt, heightsOf } from './geometry'

interface AppBarChartProps extends ChartProps {
  /** What is said of the bar that was picked; its label and value unless given. */
  describe?: (index: number) => string
}

/**
 * Bars from left to right, also in Arabic. A tap, the mouse or the arrow keys pick one and show its value.
 *
 *     <AppBarChart label="المبيعات اليومية" points={days.map(day => ({ label: day.name, value: day.sales }))} />
 */
export function AppBarChart({ describe, ...chart }: AppBarChartProps) {
  const { label, points, format = chartNumber, height = 220 } = chart
  const [picked, setPicked] = useState(-1)
  const point = points[picked]
  const pickedText = point && (describe?.(picked) ?? `${point.label}: ${format(point.value)}`)

  function pick(event: PointerEvent<HTMLElement>) {
    const { left, width } = event.currentTarget.getBoundingClientRect()
    setPicked(barAt((event.clientX - left) / width, points.length))
  }

  return (
    <ChartFrame {...chart}>
      <input
        type="range"
        dir="ltr"
        className="peer sr-only"
        aria-label={label}
        aria-valuetext={pickedText}
        max={points.length - 1}
        value={Math.max(picked, 0)}
        onFocus={event => setPicked(event.currentTarget.valueAsNumber)}
        onChange={event => setPicked(event.currentTarget.valueAsNumber)}
      />
      <div
        aria-hidden
        dir="ltr"
        style={{ height }}
        className="relative flex touch-pan-y flex-col rounded outline-offset-4 outline-primary select-none peer-focus-visible:outline-2"
        onPointerDown={pick}
        onPointerMove={pick}
        // A finger leaves the chart as soon as it is lifted.
        onPointerLeave={event => event.pointerType === 'mouse' && setPicked(-1)}
      >
        <div className="relative mt-8 flex grow">
          <GridLines />
          {heightsOf(points).map((share, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a point is its place in the series
            <div key={index} className="relative min-w-0 flex-1">
              <div
                style={{ height: `${share * 100}%`, minHeight: share ? 4 : 2 }}
                className={cx(
                  'absolute inset-x-0 bottom-0 mx-auto w-3/5 max-w-12 rounded-t-md bg-brand',
                  point && index !== picked && 'opacity-50',
                )}
              />
            </div>
          ))}
        </div>
        <BarLabels labels={points.map(({ label }) => label)} />
        {pickedText && (
          <p
            dir="auto"
            className="absolute inset-x-0 top-0 mx-auto w-fit rounded-lg bg-ink px-2 py-0.5 text-sm font-bold text-page"
          >
            {pickedText}
          </p>
        )}
      </div>
    </ChartFrame>
  )
}

/** A month of labels does not fit under a phone's chart: only every few are shown, more where there is room. */
function BarLabels({ labels }: { labels: string[] }) {
  const row = (fitting: number, className: string) => {
    const step = Math.ceil(labels.length / fitting)
    const slot = 100 / labels.length
    return (
      <div className={cx('relative mt-1.5 h-5 text-xs text-muted', className)}>
        {labels.map(
          (label, index) =>
            index % step === Math.floor((step - 1) / 2) && (
              <bdi
                // biome-ignore lint/suspicious/noArrayIndexKey: a point is its place in the series
                key={index}
                style={{ left: `${slot * (index + 0.5)}%`, maxWidth: `${slot * step}%` }}
                className="absolute -translate-x-1/2 truncate"
              >
                {label}
              </bdi>
            ),
        )}
      </div>
    )
  }
  return (
    <>
      {row(7, '@2xl:hidden')}
      {row(16, '@max-2xl:hidden')}
    </>
  )
}

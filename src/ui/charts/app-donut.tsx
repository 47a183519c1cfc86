import { ChartFrame, type ChartProps, chartNumber } from './chart-frame'
import { slicesOf } from './geometry'

const palette = ['--info', '--brand', '--star', '--accent', '--danger', '--muted']
const colorOf = (index: number) => `var(${palette[index % palette.length]})`

/**
 * Shares of a whole, with a legend of the first six. When all are 0 it is a grey ring.
 *
 *     <AppDonut label="حالة الاشتراكات" points={points} format={compact} />
 */
export function AppDonut(chart: ChartProps) {
  const { points, format = chartNumber, height = 200 } = chart
  const slices = slicesOf(points)
  // A hairline between slices tells them apart without their colours.
  const seam = slices.filter(slice => slice.length).length > 1 ? 0.5 : 0
  return (
    <ChartFrame {...chart}>
      <div aria-hidden className="grid grid-cols-[2fr_3fr] items-center gap-4">
        <svg
          aria-hidden
          viewBox="-50 -50 100 100"
          style={{ maxHeight: height }}
          className="w-full"
          fill="none"
          strokeWidth={19}
        >
          {!slices.some(slice => slice.length) && <circle r={40} className="stroke-line" />}
          {slices.map(
            ({ start, length }, index) =>
              length > 0 && (
                <circle
                  key={start}
                  r={40}
                  transform="rotate(-90)"
                  pathLength={100}
                  strokeDasharray={`${Math.max(length - seam, 0.2)} 101`}
                  strokeDashoffset={-start}
                  style={{ stroke: colorOf(index) }}
                />
              ),
          )}
        </svg>
        <div className="max-w-72 min-w-0 space-y-2 text-sm">
          {points.slice(0, palette.length).map(({ label, value }, index) => (
            <div key={colorOf(index)} className="flex items-center gap-2">
              <span className="size-2.5 shrink-0 rounded-full" style={{ background: colorOf(index) }} />
              <span className="grow truncate text-start">{label}</span>
              <bdi className="shrink-0 font-bold">{format(value)}</bdi>
            </div>
          ))}
        </div>
      </div>
    </ChartFrame>
  )
}

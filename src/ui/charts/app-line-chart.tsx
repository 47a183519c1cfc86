import { ChartFrame, type ChartProps, GridLines } from './chart-frame'
import { linePositions } from './geometry'

/** Beyond this the dots would hide the line. */
const mostDots = 31

/**
 * A trend from left to right, without axes.
 *
 *     <AppLineChart label="مبيعات الأسبوع" points={points} height={150} />
 */
export function AppLineChart(chart: ChartProps) {
  const positions = linePositions(chart.points)
  const line = positions.map(({ x, y }) => `${x},${y}`).join(' ')
  return (
    <ChartFrame {...chart}>
      <div aria-hidden style={{ height: chart.height ?? 220 }} className="px-1.5 py-2">
        <div className="relative h-full">
          <GridLines />
          <svg aria-hidden className="absolute inset-0 size-full overflow-visible stroke-brand">
            {/* The line is stretched to the box; the dots stand outside it, so that they stay round. */}
            <svg aria-hidden viewBox="0 0 100 100" preserveAspectRatio="none" overflow="visible">
              {positions.length > 1 && (
                <polygon points={`${line} 100,100 0,100`} className="fill-brand stroke-none opacity-15" />
              )}
              <polyline
                points={line}
                fill="none"
                strokeWidth={3}
                strokeLinejoin="round"
                vectorEffect="non-scaling-stroke"
              />
            </svg>
            {positions.length <= mostDots &&
              positions.map(({ x, y }) => (
                <circle key={x} cx={`${x}%`} cy={`${y}%`} r={4} strokeWidth={2} className="fill-surface" />
              ))}
          </svg>
        </div>
      </div>
    </ChartFrame>
  )
}

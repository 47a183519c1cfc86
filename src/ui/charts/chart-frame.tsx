import type { ReactNode } from 'react'
import { formatNumber } from '@/core/format/number'
import type { ChartPoint } from './geometry'

export interface ChartProps {
  /** The chart's name for a screen reader. It is not shown: the card around it has the title. */
  label: string
  points: readonly ChartPoint[]
  /** How a value is written; 1,250.50 unless given. */
  format?: (value: number) => string
  /** In pixels. */
  height?: number
}

export const chartNumber = (value: number) => formatNumber(value, { decimals: 2, grouped: true })

/** A drawing for the eye, and its points as a list for a screen reader. */
export function ChartFrame({ label, points, format = chartNumber, children }: ChartProps & { children: ReactNode }) {
  return (
    <figure aria-label={label} className="@container relative">
      {children}
      <ul className="sr-only">
        {points.map((point, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a point is its place in the series
          <li key={index}>{`${point.label}: ${format(point.value)}`}</li>
        ))}
      </ul>
    </figure>
  )
}

export function GridLines() {
  return (
    <div className="absolute inset-0 flex flex-col justify-between">
      {[0, 1, 2, 3, 4].map(line => (
        <div key={line} className="border-t border-line" />
      ))}
    </div>
  )
}

import type { ReactNode } from 'react'

/** Labels with their values, one under the other. */
export function AppFacts({ facts }: { facts: readonly (readonly [label: string, value: ReactNode])[] }) {
  return (
    <dl className="divide-y divide-line">
      {facts.map(([label, value]) => (
        <div key={label} className="flex items-baseline justify-between gap-4 py-2.5">
          <dt className="max-w-1/2 shrink-0 text-sm text-muted">{label}</dt>
          <dd className="min-w-0 font-bold [overflow-wrap:anywhere]">
            <bdi>{value}</bdi>
          </dd>
        </div>
      ))}
    </dl>
  )
}

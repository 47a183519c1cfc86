import type { ReactNode } from 'react'

interface AppCountBadgeProps {
  count: number
  children: ReactNode
  /** What is counted, for screen readers; empty when the child says it already. */
  label?: string
}

export function AppCountBadge({ count, children, label = 'عدد الإشعارات' }: AppCountBadgeProps) {
  return (
    <span className="relative inline-flex">
      {children}
      {count > 0 && (
        <span className="pointer-events-none absolute end-0 top-0 grid h-4.5 min-w-4.5 place-items-center rounded-full bg-danger px-1 text-[12px] leading-none font-bold text-surface">
          {label && <span className="sr-only">{`${label} ${count}`}</span>}
          <span aria-hidden={label ? true : undefined}>{count > 99 ? <bdi>99+</bdi> : count}</span>
        </span>
      )}
    </span>
  )
}

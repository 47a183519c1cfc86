import type { ReactNode } from 'react'
import { AppCard } from './app-card'

interface AppPanelProps {
  title: string
  /** At the end of the title's row. */
  trailing?: ReactNode
  children: ReactNode
}

/** A titled part of a page. */
export function AppPanel({ title, trailing, children }: AppPanelProps) {
  return (
    <AppCard label={title}>
      <div className="mb-1 flex min-h-8 items-center justify-between gap-3">
        <h2 className="text-lg leading-snug font-bold">{title}</h2>
        {trailing}
      </div>
      {children}
    </AppCard>
  )
}

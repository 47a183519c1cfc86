import type { ReactNode } from 'react'
import { AppCard } from '@/ui/cards/app-card'

interface PanelProps {
  title: string
  /** At the end of the title's row. */
  trailing?: ReactNode
  children: ReactNode
}

export function Panel({ title, trailing, children }: PanelProps) {
  return (
    <AppCard label={title}>
      <div className="mb-1 flex items-center justify-between gap-3">
        <h2 className="text-lg leading-snug font-bold">{title}</h2>
        {trailing}
      </div>
      {children}
    </AppCard>
  )
}

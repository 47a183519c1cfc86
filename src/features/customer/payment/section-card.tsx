import { Fragment, type ReactNode } from 'react'
import { AppCard } from '@/ui/cards/app-card'

export function SectionCard({ title, children }: { title: string; children: ReactNode }) {
  return (
    <AppCard label={title}>
      <h2 className="mb-1 text-lg font-bold">{title}</h2>
      {children}
    </AppCard>
  )
}

/** What is known, in one line. Each part reads for itself, or dates and amounts would change places. */
export const Joined = ({ parts }: { parts: readonly (string | false)[] }) =>
  parts
    .filter(part => part !== false && part.trim())
    .map((part, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the parts have no state
      <Fragment key={index}>
        {index > 0 && ' • '}
        <bdi className="inline-block max-w-full">{part}</bdi>
      </Fragment>
    ))

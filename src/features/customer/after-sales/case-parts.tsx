import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { caseTone } from '@/data/after-sales/case-labels'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, AppIconContainer } from '@/ui/cards/app-card-details'
import { AppNotice } from '@/ui/feedback/app-notice'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import WarningIcon from '~icons/material-symbols/warning-outline-rounded'

interface Case {
  organizationName: string
  status: string
  statusLabel: string
  slaBreached: boolean
}

export const CaseStatus = ({ of }: { of: Case }) => <AppCardStatus label={of.statusLabel} tone={caseTone(of.status)} />

interface CaseCardProps {
  of: Case
  icon: Icon
  title: string
  text: string
  href: Address
}

/** A return or a dispute in its list. */
export function CaseCard({ of, icon, title, text, href }: CaseCardProps) {
  return (
    <AppCard label={title} href={href} padding="px-4 py-3" className="flex items-start gap-3">
      <AppIconContainer icon={of.slaBreached ? WarningIcon : icon} tone={of.slaBreached ? 'error' : 'primary'} />
      <div className="min-w-0 flex-1">
        <div className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1">
          <span className="min-w-0 font-bold">{isolate(title)}</span>
          <CaseStatus of={of} />
        </div>
        <p className="text-sm text-muted">{isolate(of.organizationName)}</p>
        <p className="line-clamp-2 text-sm">{isolate(text)}</p>
      </div>
    </AppCard>
  )
}

export function OverdueNotice({ title, text }: { title: string; text: string }) {
  return (
    <AppNotice tone="warning" icon={WarningIcon}>
      <b className="block">{title}</b>
      {text}
    </AppNotice>
  )
}

export function Bullets({ lines }: { lines: readonly string[] }) {
  return (
    <ul className="list-disc space-y-1 ps-5 text-sm">
      {lines.map(line => (
        <li key={line}>{line}</li>
      ))}
    </ul>
  )
}

/** Two stacks of cards: one after the other on a phone, side by side where there is room. */
export function TwoStacks({ first, second }: { first: ReactNode; second: ReactNode }) {
  return (
    <div className="@container">
      <div className="grid grid-cols-1 items-start gap-4 @3xl:grid-cols-2">
        <div className="grid grid-cols-1 gap-4">{first}</div>
        <div className="grid grid-cols-1 gap-4">{second}</div>
      </div>
    </div>
  )
}

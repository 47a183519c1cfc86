import type { ReactNode } from 'react'
import { AppCard } from '@/ui/cards/app-card'
import {
  AppCardMetaList,
  type AppCardMetaProps,
  AppCardStatus,
  type AppCardStatusProps,
  AppIconContainer,
} from '@/ui/cards/app-card-details'
import { isolate } from '@/ui/text/isolate'
import CouponIcon from '~icons/material-symbols/confirmation-number-outline-rounded'

interface AppCouponCardProps {
  code: string
  title: string
  text?: string
  status?: AppCardStatusProps
  meta?: readonly AppCardMetaProps[]
  actions?: ReactNode
}

export function AppCouponCard({ code, title, text, status, meta, actions }: AppCouponCardProps) {
  return (
    <AppCard tone="accent" label={`قسيمة ${code}`} className="flex flex-col gap-3">
      <div className="flex flex-wrap items-start gap-3">
        <AppIconContainer icon={CouponIcon} />
        <div className="min-w-0 flex-[1_1_6rem]">
          <bdi className="text-xl font-bold tracking-wide break-all text-accent select-all">{code}</bdi>
          <div className="line-clamp-2 font-bold">{isolate(title)}</div>
        </div>
        {status && <AppCardStatus {...status} />}
      </div>
      {text && <p className="line-clamp-3 text-muted">{isolate(text)}</p>}
      <AppCardMetaList lines={meta} />
      {actions && (
        <div className="flex flex-wrap gap-3 border-t border-dashed border-accent/30 pt-3 *:grow">{actions}</div>
      )}
    </AppCard>
  )
}

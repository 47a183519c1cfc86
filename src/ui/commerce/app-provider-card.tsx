import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { AppCard } from '@/ui/cards/app-card'
import {
  AppCardMetaList,
  type AppCardMetaProps,
  AppCardStatus,
  AppCardStatusList,
  type AppCardStatusProps,
  AppIconContainer,
} from '@/ui/cards/app-card-details'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import WorkshopIcon from '~icons/material-symbols/car-repair-outline-rounded'
import StoreIcon from '~icons/material-symbols/storefront-outline-rounded'

interface AppProviderCardProps {
  name: string
  subtitle?: ReactNode
  status?: AppCardStatusProps | null
  /** Short words on what it offers. */
  tags?: readonly string[]
  meta?: readonly AppCardMetaProps[]
  actions?: ReactNode
  onPress?: () => void
  /** In place of `onPress`, where the press opens a page. */
  href?: Address
}

function AppProviderCard(props: AppProviderCardProps & { icon: Icon }) {
  const { icon, name, subtitle, status, tags, meta, actions, onPress } = props
  return (
    <AppCard label={name} onPress={onPress} href={props.href} className="flex flex-col gap-3">
      <div className="flex flex-wrap items-start gap-3">
        <AppIconContainer icon={icon} tone="primary" size="size-12" />
        <div className="min-w-0 flex-[1_1_9rem]">
          <h3 className="font-bold">{isolate(name)}</h3>
          {subtitle && <div className="text-sm text-muted">{isolate(subtitle)}</div>}
        </div>
        {status && <AppCardStatus {...status} />}
      </div>
      <AppCardStatusList items={tags?.map(label => ({ label }))} />
      <AppCardMetaList lines={meta} />
      {actions && <div className="flex flex-wrap gap-2">{actions}</div>}
    </AppCard>
  )
}

export const AppStoreCard = (props: AppProviderCardProps) => <AppProviderCard icon={StoreIcon} {...props} />
export const AppWorkshopCard = (props: AppProviderCardProps) => <AppProviderCard icon={WorkshopIcon} {...props} />

import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { AppCard } from '@/ui/cards/app-card'
import {
  AppCardMetaList,
  type AppCardMetaProps,
  AppCardStatus,
  AppCardStatusList,
  type AppCardStatusProps,
} from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'
import { AppCommercePrice } from './app-commerce-price'

interface AppProductCardProps {
  title: string
  /** Fills the place that is kept for it. */
  image: ReactNode
  price: string
  currency?: string
  oldPrice?: string | null
  /** Over the picture's corner. */
  badge?: AppCardStatusProps | null
  statuses?: readonly AppCardStatusProps[]
  meta?: readonly AppCardMetaProps[]
  trailing?: ReactNode
  onPress?: () => void
  /** In place of `onPress`, where the press opens a page. */
  href?: Address
  className?: string
}

export function AppProductCard(props: AppProductCardProps) {
  const { title, image, price, currency, oldPrice, badge, statuses, meta, trailing, onPress, className } = props
  return (
    <AppCard
      label={title}
      onPress={onPress}
      href={props.href}
      padding=""
      className={cx('flex flex-col overflow-hidden', className)}
    >
      <div className="aspect-4/3 w-full shrink-0 overflow-hidden bg-sunken *:size-full *:object-contain [&_img]:object-contain">
        {image}
      </div>
      {badge && (
        <div className="absolute start-2 top-2 flex">
          <AppCardStatus {...badge} />
        </div>
      )}
      <div className="flex flex-1 flex-col gap-2 p-3">
        <h3 className="line-clamp-3 leading-snug font-bold">{isolate(title)}</h3>
        <div className="flex flex-wrap items-end justify-between gap-2">
          <AppCommercePrice amount={price} currency={currency} oldAmount={oldPrice} />
          {trailing}
        </div>
        <AppCardStatusList items={statuses} />
        <AppCardMetaList lines={meta} />
      </div>
    </AppCard>
  )
}

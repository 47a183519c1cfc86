import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { isolate } from '@/ui/text/isolate'
import ChevronIcon from '~icons/material-symbols/chevron-left-rounded'
import { AppIconContainer } from './app-card-details'
import { Pressable } from './pressable'

interface AppTileProps {
  title: string
  text?: ReactNode
  icon?: Icon
  /** In place of the icon: a picture, an initial. */
  leading?: ReactNode
  /** In place of the arrow that a pressable row ends with. */
  trailing?: ReactNode
  onPress?: () => void
  /** In place of `onPress`, where the press opens a page. */
  href?: Address
  danger?: boolean
}

/** One row of a list or a menu. Several stand in a card with the classes "divide-y divide-line". */
export function AppTile({ title, text, icon, leading, trailing, onPress, href, danger }: AppTileProps) {
  const opens = Boolean(onPress || href)
  return (
    <Pressable
      onPress={onPress}
      href={href}
      label={opens ? title : undefined}
      className={cx('flex min-h-16 flex-wrap items-center gap-x-3 py-3', danger && 'text-danger')}
    >
      {leading ?? (icon && <AppIconContainer icon={icon} tone={danger ? 'error' : 'primary'} />)}
      <div className="min-w-0 flex-[1_1_5rem]">
        <div className="font-bold">{isolate(title)}</div>
        {text && <div className="text-sm text-muted">{isolate(text)}</div>}
      </div>
      {trailing ?? (opens && <ChevronIcon aria-hidden className="size-6 shrink-0 text-muted" />)}
    </Pressable>
  )
}

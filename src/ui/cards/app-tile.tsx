import type { ReactNode } from 'react'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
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
  danger?: boolean
}

/** One row of a list or a menu. Several stand in a card with the classes "divide-y divide-line". */
export function AppTile({ title, text, icon, leading, trailing, onPress, danger }: AppTileProps) {
  return (
    <Pressable
      onPress={onPress}
      label={onPress && title}
      className={cx('flex min-h-16 items-center gap-3 py-3', danger && 'text-danger')}
    >
      {leading ?? (icon && <AppIconContainer icon={icon} tone={danger ? 'error' : 'primary'} />)}
      <div className="min-w-0 flex-1">
        <div className="font-bold">{title}</div>
        {text && <div className="text-sm text-muted">{text}</div>}
      </div>
      {trailing ?? (onPress && <ChevronIcon aria-hidden className="size-6 shrink-0 text-muted" />)}
    </Pressable>
  )
}

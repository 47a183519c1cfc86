import { type PointerEvent, useRef, useState } from 'react'
import { formatDate } from '@/core/time/time'
import type { AppNotificationItem } from '@/data/notifications/notification-models'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppCard } from '@/ui/cards/app-card'
import { AppCardStatus, AppIconContainer } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import { isolate } from '@/ui/text/isolate'
import ArchiveIcon from '~icons/material-symbols/archive-outline-rounded'
import { categoryLook } from './notification-categories'

interface NotificationTileProps {
  item: AppNotificationItem
  onOpen: () => void
  onArchive: () => void
}

export function NotificationTile({ item, onOpen, onArchive }: NotificationTileProps) {
  const { label, icon, tone } = categoryLook(item.category)
  const title = item.title || 'إشعار من برنتوفا'
  const { distance, handlers } = useSwipe(onArchive)
  return (
    <div
      className={cx('relative grid touch-pan-y rounded-card', distance > 0 && 'overflow-hidden bg-danger-soft')}
      {...handlers}
    >
      {distance > 0 && <ArchiveIcon aria-hidden className="absolute end-5 size-7 self-center text-danger" />}
      <div className="grid min-w-0" style={distance ? { translate: `${distance}px` } : undefined}>
        <AppCard
          label={item.isRead ? title : `${title}، غير مقروء`}
          onPress={onOpen}
          edge={item.isRead ? undefined : 'primary'}
          padding="py-3 ps-3 pe-1"
          className="flex items-start gap-3"
        >
          <span className="pointer-events-none relative">
            <AppIconContainer icon={icon} tone={tone} />
            {!item.isRead && (
              <span className="absolute -end-1 -top-1 size-3 rounded-full bg-danger ring-2 ring-surface" />
            )}
          </span>
          <div className="grid min-w-0 flex-1 grid-cols-1 gap-1">
            <div className={item.isRead ? 'text-muted' : 'font-bold'}>{isolate(title)}</div>
            {item.body && <p className="line-clamp-3 text-sm text-muted">{isolate(item.body)}</p>}
            <div className="flex flex-wrap items-center gap-x-2 gap-y-1 text-xs text-muted">
              {item.isUrgent && <AppCardStatus label="عاجل" tone="error" />}
              <AppCardStatus label={label} tone={tone} />
              {item.createdAt && <bdi dir="ltr">{formatDate(item.createdAt, 'yyyy/MM/dd • HH:mm')}</bdi>}
            </div>
          </div>
          <AppIconButton small icon={ArchiveIcon} label={`أرشفة ${title}`} onPress={onArchive} className="text-muted" />
        </AppCard>
      </div>
    </div>
  )
}

/** A finger that draws the card towards the start side, over two fifths of its width. */
function useSwipe(onSwiped: () => void) {
  const from = useRef<number | null>(null)
  const [distance, setDistance] = useState(0)
  const drawn = (event: PointerEvent) => (from.current === null ? 0 : Math.max(0, event.clientX - from.current))
  const end = () => {
    from.current = null
    setDistance(0)
  }
  const handlers = {
    onPointerDown(event: PointerEvent) {
      if (event.pointerType === 'touch') from.current = event.clientX
    },
    onPointerMove: (event: PointerEvent) => setDistance(drawn(event) > 12 ? drawn(event) : 0),
    onPointerUp(event: PointerEvent) {
      if (drawn(event) > event.currentTarget.clientWidth * 0.4) onSwiped()
      end()
    },
    onPointerCancel: end,
  }
  return { distance, handlers }
}

import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { go, goBack } from '@/core/routes/go'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppIconContainer } from '@/ui/cards/app-card-details'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import { AppActions, type RowActions } from '@/ui/lists/app-actions'
import { isolate } from '@/ui/text/isolate'
import BackIcon from '~icons/material-symbols/arrow-forward-rounded'
import ForumIcon from '~icons/material-symbols/forum-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-clock-outline-rounded'

/** For what gives way to the messages while the phone's keyboard is open. */
export const hiddenWhenLow = '[@media(max-height:560px)]:hidden'

/** Leads from a conversation to its inbox, and leaves no second copy of the inbox in the history. */
export function backToInbox(inbox: Address) {
  if (new URLSearchParams(location.search).get('from') === 'inbox') goBack(inbox)
  else go(inbox, { replace: true })
}

interface ChatHeaderProps {
  icon: Icon
  title: string
  lines: readonly string[]
  onBack: () => void
  menu: RowActions
  /** Beside the menu. */
  children?: ReactNode
}

export function ChatHeader({ icon, title, lines, onBack, menu, children }: ChatHeaderProps) {
  return (
    <div className="flex shrink-0 items-center gap-2 border-b border-line bg-surface py-1 pe-2">
      <AppIconButton icon={BackIcon} label="رجوع" onPress={onBack} />
      <AppIconContainer icon={icon} tone="primary" size="size-10" />
      <div className="min-w-0 flex-1">
        <h2 className="line-clamp-2 leading-snug font-bold">{isolate(title)}</h2>
        {lines.map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the lines keep their places
          <p key={index} className={cx('truncate text-xs text-muted', index > 0 && hiddenWhenLow)}>
            {isolate(line)}
          </p>
        ))}
      </div>
      {children}
      <AppActions actions={menu} shown={0} />
    </div>
  )
}

const tones = { success: 'bg-success-soft', warning: 'bg-warning-soft', info: 'bg-info-soft' }

/** Who can be reached in the conversation, or why nobody can. */
export function ChatPolicyBanner({ tone, title, note }: { tone: keyof typeof tones; title: string; note: string }) {
  const StateIcon = tone === 'success' ? ForumIcon : LockIcon
  return (
    <div className={cx('flex shrink-0 items-center gap-2 px-3 py-1.5 text-xs', tones[tone], hiddenWhenLow)}>
      <StateIcon aria-hidden className="size-5 shrink-0" />
      <p className="min-w-0">
        <strong className="block">{title}</strong>
        {isolate(note)}
      </p>
    </div>
  )
}

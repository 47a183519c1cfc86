import type { ReactNode } from 'react'
import type { Address } from '@/core/routes/address'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import type { Icon } from '@/ui/icon'
import ChatIcon from '~icons/material-symbols/chat-outline-rounded'

interface AppCommerceStickyActionBarProps {
  label: string
  onPress?: () => void
  /** In place of `onPress`, where the action opens a page. */
  href?: Address
  icon?: Icon
  busy?: boolean
  /** The chat button; without a label there is none. */
  secondaryLabel?: string
  onSecondary?: () => void
  secondaryHref?: Address
  /** The price, for one. */
  summary?: ReactNode
}

/** One row for the `footer` of a page's frame: a summary and the main action. */
export function AppCommerceStickyActionBar(props: AppCommerceStickyActionBarProps) {
  const { label, onPress, icon, busy, secondaryLabel, onSecondary, summary } = props
  const secondary = secondaryLabel?.trim() && {
    label: secondaryLabel,
    icon: ChatIcon,
    onPress: onSecondary,
    href: props.secondaryHref,
  }
  return (
    <div className="flex flex-wrap items-center gap-2 sm:gap-3">
      {summary && <div className="min-w-0 flex-[1_1_5rem]">{summary}</div>}
      {secondary && <AppIconButton {...secondary} className="border border-line text-primary-ink sm:hidden" />}
      {secondary && <AppButton outlined {...secondary} className="max-sm:hidden" />}
      <AppButton
        label={label}
        icon={icon}
        onPress={onPress}
        href={props.href}
        busy={busy}
        className="max-sm:grow max-sm:px-3 max-sm:text-sm sm:min-w-56"
      />
    </div>
  )
}

import { useEffect, useState } from 'react'
import { tr } from '@/core/texts/texts'
import CloudOffIcon from '~icons/material-symbols/cloud-off-outline-rounded'
import { AppNotice } from './app-notice'

interface StaleNoticeProps {
  message: string
  onRetry: () => void
  retrying?: boolean
}

/** Says that what stands below is the last known state, because a newer one could not be loaded. */
export function StaleNotice({ message, onRetry, retrying }: StaleNoticeProps) {
  // What the page loads anew by itself may leave out just this, and would swallow the press.
  const [isAsked, setAsked] = useState(false)
  useEffect(() => {
    if (!retrying) setAsked(false)
  }, [retrying])
  const retry = () => {
    setAsked(true)
    onRetry()
  }
  return (
    <AppNotice
      live
      tone="warning"
      icon={CloudOffIcon}
      actionLabel={tr('common.retry')}
      onAction={retry}
      busy={isAsked && retrying}
      className="mb-4 animate-enter"
    >
      {message}
    </AppNotice>
  )
}

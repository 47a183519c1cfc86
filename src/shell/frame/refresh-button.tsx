import { useState } from 'react'
import { AppIconButton } from '@/ui/buttons/app-button'
import RefreshIcon from '~icons/material-symbols/refresh-rounded'

interface RefreshButtonProps {
  onRefresh: () => Promise<unknown>
  label?: string
  className?: string
}

export function RefreshButton({ onRefresh, label = 'تحديث', className }: RefreshButtonProps) {
  const [busy, setBusy] = useState(false)
  const refresh = () => {
    setBusy(true)
    onRefresh().finally(() => setBusy(false))
  }
  return <AppIconButton icon={RefreshIcon} label={label} busy={busy} onPress={refresh} className={className} />
}

import { useState } from 'react'
import { copyText } from '@/platform/clipboard'
import { showSnack } from '@/ui/feedback/snack'
import CopyIcon from '~icons/material-symbols/content-copy-outline-rounded'
import { AppButton, type AppButtonProps, AppIconButton } from './app-button'

interface AppCopyButtonProps extends Pick<AppButtonProps, 'tone' | 'outlined' | 'small' | 'wide' | 'className'> {
  /** What is copied; a text that has to be fetched first comes as a promise. */
  text: string | (() => Promise<string>)
  /** What the button is called. */
  label?: string
  /** Said when it worked. */
  done?: string
  /** Draws the name beside the icon. */
  named?: boolean
}

export function AppCopyButton({ text, label = 'نسخ', done = 'تم النسخ', named, ...look }: AppCopyButtonProps) {
  const [busy, setBusy] = useState(false)
  const copy = async () => {
    setBusy(true)
    const copied = await copyText(typeof text === 'string' ? text : text()).catch(() => false)
    setBusy(false)
    if (copied) showSnack(done, { tone: 'success' })
    else showSnack('تعذر النسخ', { tone: 'danger' })
  }
  const shared = { icon: CopyIcon, busy, onPress: copy }
  if (named) return <AppButton {...shared} {...look} label={label} />
  return <AppIconButton {...shared} label={label} className={look.className} />
}

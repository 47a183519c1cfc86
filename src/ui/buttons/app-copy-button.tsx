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

/** Copies, and says whether it worked. */
export async function copyAndSay(text: string | Promise<string>, done: string) {
  if (await copyText(text).catch(() => false)) showSnack(done, { tone: 'success' })
  else showSnack('تعذر النسخ', { tone: 'danger' })
}

export function AppCopyButton({ text, label = 'نسخ', done = 'تم النسخ', named, ...look }: AppCopyButtonProps) {
  const [busy, setBusy] = useState(false)
  const copy = async () => {
    setBusy(true)
    await copyAndSay(typeof text === 'string' ? text : text(), done)
    setBusy(false)
  }
  const shared = { icon: CopyIcon, busy, onPress: copy }
  if (named) return <AppButton {...shared} {...look} label={label} />
  return <AppIconButton {...shared} label={label} className={look.className} />
}

import { watchPage } from '@/core/routes/watch-page'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { ask } from '@/ui/dialogs/ask'
import { askText } from '@/ui/dialogs/ask-text'
import { showSnack } from '@/ui/feedback/snack'
import ScannerIcon from '~icons/material-symbols/barcode-scanner-rounded'
import KeyboardIcon from '~icons/material-symbols/keyboard-outline-rounded'
import type { ScanResult } from './barcode-scanner-page'

const failure = 'تعذر قراءة الكود، جرّب تقريب الكاميرا أو أدخل البيانات يدوياً.'

interface QuickFillCardProps {
  lookingUp: boolean
  partNumber: string
  onCode: (code: string) => void
}

export function QuickFillCard({ lookingUp, partNumber, onCode }: QuickFillCardProps) {
  async function enterCode() {
    const code = await askText({
      title: 'إدخال الكود يدوياً',
      label: 'الكود أو رقم القطعة',
      keyboard: 'reference',
      text: partNumber.trim(),
      confirmLabel: 'بحث',
    })
    if (code) onCode(code)
  }

  async function scan() {
    const isHere = watchPage()
    const scanner = await import('./barcode-scanner-page').catch(() => null)
    if (!isHere()) return
    const result = scanner
      ? await ask<{ failure: string }, ScanResult>(scanner.BarcodeScannerPage, { failure })
      : 'failed'
    if (result === 'manual') await enterCode()
    else if (result === 'failed') showSnack(failure, { tone: 'danger' })
    else if (result) onCode(result.code)
  }

  return (
    <AppPanel title="تعبئة سريعة" icon={ScannerIcon} stack>
      <p className="text-muted">امسح الكود لتعبئة البيانات إن كانت متوفرة، أو أدخل المنتج يدوياً.</p>
      <div className="flex flex-wrap gap-3 *:grow sm:*:grow-0">
        <AppButton
          icon={ScannerIcon}
          label={lookingUp ? 'جاري البحث...' : 'مسح QR / Barcode'}
          disabled={lookingUp}
          onPress={scan}
        />
        <AppButton outlined icon={KeyboardIcon} label="إدخال الكود يدوياً" disabled={lookingUp} onPress={enterCode} />
      </div>
    </AppPanel>
  )
}

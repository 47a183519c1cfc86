import type { ReactNode } from 'react'
import { AppButton } from '@/ui/buttons/app-button'
import { isolate } from '@/ui/text/isolate'
import { AppDialog } from './app-dialog'
import { type Asked, ask } from './ask'

interface ConfirmProps {
  title: string
  message: ReactNode
  /** Below the message: whom it takes something from. */
  dependents?: ReactNode
  confirmLabel?: string
  /** Empty where there is nothing to choose, only something to read. */
  cancelLabel?: string
  /** Marks a step that cannot be taken back. */
  danger?: boolean
  /** For what has to happen with the press itself, before the dialog has closed. */
  onConfirm?: () => void
}

function Confirm(props: ConfirmProps & Asked<true>) {
  const { title, message, dependents, confirmLabel = 'تأكيد', cancelLabel = 'إلغاء', danger, onConfirm, answer } = props
  return (
    <AppDialog
      title={title}
      text={
        <div className="grid gap-3">
          <div className="whitespace-pre-line">{isolate(message)}</div>
          {dependents}
        </div>
      }
      onDismiss={() => answer()}
      actions={
        <>
          <AppButton
            label={confirmLabel}
            tone={danger ? 'danger' : 'primary'}
            onPress={() => {
              onConfirm?.()
              answer(true)
            }}
            autoFocus={!danger}
          />
          {cancelLabel && <AppButton label={cancelLabel} outlined onPress={() => answer()} autoFocus={danger} />}
        </>
      }
    />
  )
}

/** True only when the person said yes; backing out in any way is a no. */
export const confirm = async (question: ConfirmProps) => (await ask(Confirm, question)) === true

export const confirmLogout = (onConfirm?: () => void, dependents?: ReactNode) =>
  confirm({
    title: 'تسجيل الخروج',
    message: 'هل تريد تسجيل الخروج من حسابك؟',
    dependents,
    confirmLabel: 'تسجيل الخروج',
    onConfirm,
  })

import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'

interface UnansweredSheetProps {
  lookIn?: string
  isForm?: boolean
  isAsking: boolean
  /** The app finds out by itself as well. */
  canAsk: boolean
  onConfirm: () => void
  onLeave: () => void
}

/** Lies over a page whose answer was lost. Neither Escape nor a stray tap closes it, since a correction must wait. */
export function UnansweredSheet(props: UnansweredSheetProps) {
  const { lookIn, isForm, isAsking, canAsk, onConfirm, onLeave } = props
  const confirm = isForm ? 'تأكيد الحفظ الآن' : 'التأكيد الآن'
  const sent = isForm ? 'أُرسل ما كتبته' : 'أُرسلت العملية'
  return (
    <AppDialog
      title={isForm ? 'لم يصل تأكيد الحفظ بعد' : 'لم يصل الرد بعد'}
      kind="sheet"
      actions={
        <>
          <AppButton label={confirm} busy={isAsking} onPress={onConfirm} autoFocus />
          <AppButton label="الخروج دون انتظار" tone="ghost" onPress={onLeave} />
        </>
      }
    >
      <p>
        {canAsk ? `${sent}، ونتحقق الآن من النتيجة.` : `${sent}. اضغط «${confirm}» للإرسال مرة أخرى ومعرفة النتيجة.`}
      </p>
      {lookIn && <p className="mt-3 text-muted">إن خرجت الآن فراجع {lookIn} قبل أن تعيد المحاولة.</p>}
    </AppDialog>
  )
}

interface WasItSavedProps {
  lookIn?: string
  onKeep: () => void
  onDrop: () => void
}

/** Asked when a form opens again whose answer was lost, and where nothing shows whether it was saved. */
export function WasItSavedSheet({ lookIn, onKeep, onDrop }: WasItSavedProps) {
  return (
    <AppDialog
      title="هل حُفظ ما كتبته؟"
      kind="sheet"
      actions={
        <>
          <AppButton label="الاحتفاظ بما كتبته" onPress={onKeep} autoFocus />
          <AppButton label="حُفظ، إزالة ما كتبته" tone="ghost" onPress={onDrop} />
        </>
      }
    >
      <p>أُرسل في المرة السابقة ولم يصل الرد، ولا نستطيع معرفة النتيجة.</p>
      {lookIn && <p className="mt-3 text-muted">راجع {lookIn} قبل أن تعيد إرساله.</p>}
    </AppDialog>
  )
}

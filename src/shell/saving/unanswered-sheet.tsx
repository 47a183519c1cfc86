import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'

interface UnansweredSheetProps {
  lookIn?: string
  isAsking: boolean
  /** The app finds out by itself as well. */
  canAsk: boolean
  onConfirm: () => void
  onLeave: () => void
}

/** Lies over a form whose answer was lost. Neither Escape nor a stray tap closes it, since a correction must wait. */
export function UnansweredSheet({ lookIn = 'القائمة', isAsking, canAsk, onConfirm, onLeave }: UnansweredSheetProps) {
  return (
    <AppDialog
      title="لم يصل تأكيد الحفظ بعد"
      kind="sheet"
      actions={
        <>
          <AppButton label="تأكيد الحفظ الآن" busy={isAsking} onPress={onConfirm} autoFocus />
          <AppButton label="الخروج دون انتظار" tone="ghost" onPress={onLeave} />
        </>
      }
    >
      <p>
        {canAsk
          ? 'أُرسل ما كتبته، وانقطع الاتصال قبل وصول الرد. نتحقق الآن، ولن يُحفظ مرتين.'
          : 'أُرسل ما كتبته، وانقطع الاتصال قبل وصول الرد. اضغط التأكيد لمعرفة النتيجة، ولن يُحفظ مرتين.'}
      </p>
      <p className="mt-3 text-muted">إن خرجت الآن فراجع {lookIn} قبل أن تدخله من جديد.</p>
    </AppDialog>
  )
}

interface WasItSavedProps {
  lookIn?: string
  onConfirm: () => void
  onDrop: () => void
}

/** Asked when a form opens again whose answer was lost, by a reload for one. */
export function WasItSavedSheet({ lookIn = 'القائمة', onConfirm, onDrop }: WasItSavedProps) {
  return (
    <AppDialog
      title="هل حُفظ ما كتبته؟"
      kind="sheet"
      actions={
        <>
          <AppButton label="تأكيد الحفظ الآن" onPress={onConfirm} autoFocus />
          <AppButton label="تجاهل ما كتبته" tone="ghost" onPress={onDrop} />
        </>
      }
    >
      <p>أُرسل ما كتبته في المرة السابقة ولم يصل الرد. التأكيد يحفظه إن لم يكن محفوظًا، ولا يحفظه مرتين.</p>
      <p className="mt-3 text-muted">إن وجدته في {lookIn} فيمكنك تجاهله هنا.</p>
    </AppDialog>
  )
}

import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'

interface UnansweredSheetProps {
  lookIn?: string
  isForm?: boolean
  isAsking: boolean
  /** The app finds out by itself as well. */
  canAsk: boolean
  /** What became of it can be read, so it never goes out a second time for nothing. */
  canRead: boolean
  onConfirm: () => void
  onLeave: () => void
}

/** Lies over a page whose answer was lost. Neither Escape nor a stray tap closes it, since a correction must wait. */
export function UnansweredSheet(props: UnansweredSheetProps) {
  const { lookIn, isForm, isAsking, canAsk, canRead, onConfirm, onLeave } = props
  const sent = `أُرسل ${isForm ? 'ما كتبته' : 'طلبك'}، وانقطع الاتصال قبل وصول الرد.`
  const next = canRead
    ? canAsk
      ? 'نتحقق الآن، ولن يُنفذ مرتين.'
      : 'اضغط التأكيد لمعرفة النتيجة، ولن يُنفذ مرتين.'
    : canAsk
      ? 'نعيد المحاولة الآن.'
      : 'اضغط التأكيد لإرساله من جديد.'
  return (
    <AppDialog
      title={isForm ? 'لم يصل تأكيد الحفظ بعد' : 'لم يصل الرد بعد'}
      kind="sheet"
      actions={
        <>
          <AppButton
            label={isForm ? 'تأكيد الحفظ الآن' : 'التأكيد الآن'}
            busy={isAsking}
            onPress={onConfirm}
            autoFocus
          />
          <AppButton label="الخروج دون انتظار" tone="ghost" onPress={onLeave} />
        </>
      }
    >
      <p>
        {sent} {next}
      </p>
      {lookIn && <p className="mt-3 text-muted">إن خرجت الآن فراجع {lookIn} قبل أن تعيده.</p>}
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
          <AppButton label="لم يُحفظ، متابعة" onPress={onKeep} autoFocus />
          <AppButton label="حُفظ، تجاهل ما كتبته" tone="ghost" onPress={onDrop} />
        </>
      }
    >
      <p>أُرسل ما كتبته في المرة السابقة ولم يصل الرد، ولم نتمكن من معرفة النتيجة.</p>
      {lookIn && <p className="mt-3 text-muted">راجع {lookIn} قبل أن تعيد إرساله.</p>}
    </AppDialog>
  )
}

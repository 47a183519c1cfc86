import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { isolate } from '@/ui/text/isolate'

interface UnansweredSheetProps {
  lookIn?: string
  /** What has come into the list since, if it differs from what was sent. */
  stands?: string
  isForm?: boolean
  isAsking: boolean
  /** The app finds out by itself as well. */
  canAsk: boolean
  onConfirm: () => void
  onLeave: () => void
}

/** Lies over a page whose answer was lost. Neither Escape nor a stray tap closes it, since a correction must wait. */
export function UnansweredSheet(props: UnansweredSheetProps) {
  const { lookIn = 'هذه الصفحة', stands, isForm, isAsking, canAsk, onConfirm, onLeave } = props
  const confirm = isForm ? 'تأكيد الحفظ الآن' : 'التأكيد الآن'
  const sent = isForm ? 'أُرسل ما كتبته' : 'أُرسلت العملية'
  return (
    <AppDialog
      title={isForm ? 'لم يصل تأكيد الحفظ بعد' : 'لم يصل الرد بعد'}
      kind="sheet"
      text={
        <>
          <p>
            {canAsk
              ? `${sent}، ونتحقق الآن من النتيجة.`
              : `${sent}. اضغط «${confirm}» للإرسال مرة أخرى ومعرفة النتيجة.`}
          </p>
          {stands !== undefined && <Standing name={stands} />}
          <p className="mt-3 text-muted">إن خرجت الآن فراجع {lookIn} قبل أن تعيد المحاولة.</p>
        </>
      }
      actions={
        <>
          <AppButton label={confirm} busy={isAsking} onPress={onConfirm} autoFocus />
          <AppButton label="الخروج دون انتظار" tone="ghost" onPress={onLeave} />
        </>
      }
    />
  )
}

/** Names what may be theirs. */
const Standing = ({ name }: { name: string }) => (
  <p className="mt-3">
    ظهر بعد الإرسال سجل جديد يختلف عمّا كتبته{name && ': '}
    {name && <strong>{isolate(name)}</strong>}. إن كان سجلك فلا ترسله مرة أخرى.
  </p>
)

interface WasItSavedProps {
  lookIn?: string
  stands?: string
  onKeep: () => void
  onDrop: () => void
}

/** Asked when a form opens again whose answer was lost, and where nothing shows whether it was saved. */
export function WasItSavedSheet({ lookIn, stands, onKeep, onDrop }: WasItSavedProps) {
  return (
    <AppDialog
      title="هل حُفظ ما كتبته؟"
      kind="sheet"
      text={
        <>
          <p>أُرسل في المرة السابقة ولم يصل الرد، ولا نستطيع معرفة النتيجة.</p>
          {stands !== undefined && <Standing name={stands} />}
          {lookIn && <p className="mt-3 text-muted">راجع {lookIn} قبل أن تعيد إرساله.</p>}
        </>
      }
      actions={
        <>
          <AppButton label="الاحتفاظ بما كتبته" onPress={onKeep} autoFocus />
          <AppButton label="حُفظ، إزالة ما كتبته" tone="ghost" onPress={onDrop} />
        </>
      }
    />
  )
}

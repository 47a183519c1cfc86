import { useEffect, useRef } from 'react'
import { ApiException, UserFacingError } from '@/core/http/api-exception'
import { isDropped, isUnsent } from '@/core/saving/until-answered'
import { AppButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask, interceptBack } from '@/ui/dialogs/ask'
import { confirm } from '@/ui/dialogs/confirm'
import { showSnack } from '@/ui/feedback/snack'
import { isolate } from '@/ui/text/isolate'

/**
 * Says why a file did not get through. Where the line failed and not the file, it is held until the person has it sent
 * again, which is answered with true, or gives it up.
 */
export async function tellFailedUpload(fileName: string, error: unknown, { failed = '', mayAsk = true } = {}) {
  if (isDropped(error)) return false
  const message = failed + UserFacingError.message(error)
  const mayPass = error instanceof ApiException && (isUnsent(error) || Boolean(error.unknownOutcome))
  if (mayPass && mayAsk) return (await ask<FailedUploadProps, true>(FailedUpload, { fileName, message })) === true
  showSnack(`${message} (${fileName})`, { tone: 'danger' })
  return false
}

type FailedUploadProps = { fileName: string; message: string }

function FailedUpload({ fileName, message, answer }: FailedUploadProps & Asked<true>) {
  // A photo just taken is kept nowhere else, so a stray tap or the phone's back does not lose it.
  const leave = async () => {
    const question = { title: 'تجاهل الملف؟', message: `لن يُرفع ${fileName}.`, confirmLabel: 'تجاهل', danger: true }
    if (await confirm({ ...question, cancelLabel: 'رجوع' })) answer()
  }
  const onBack = useRef(leave)
  onBack.current = leave
  useEffect(() => interceptBack(onBack), [])
  return (
    <AppDialog
      title="لم يكتمل رفع الملف"
      onDismiss={leave}
      actions={
        <>
          <AppButton label="أعد المحاولة" onPress={() => answer(true)} autoFocus />
          <AppButton outlined label="تجاهل الملف" onPress={() => answer()} />
        </>
      }
    >
      <p className="font-bold">{isolate(fileName)}</p>
      <p>{isolate(message)}</p>
    </AppDialog>
  )
}

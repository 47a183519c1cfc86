import { useMemo, useState } from 'react'
import { useStore } from 'zustand'
import { UserFacingError } from '@/core/http/api-exception'
import { tr } from '@/core/texts/texts'
import { fromBase64 } from '@/platform/base64'
import type { PickedFile } from '@/platform/pick-files'
import { AppButton } from '@/ui/buttons/app-button'
import { AppNotice } from '@/ui/feedback/app-notice'
import { AppDropdown } from '@/ui/fields/app-dropdown'
import { AppFileField } from '@/ui/fields/app-file-field'
import type { RegistrationFlow } from '../registration-flow'
import { type DocumentSide, type DocumentType, documentRules, fileLimit } from '../verification-documents'
import { BackButton, CodeField } from './code-step'
import { StepForm } from './step-form'

const typeChoices = Object.entries(documentRules).map(([value, { label }]) => ({ value: value as DocumentType, label }))

export function DocumentsStep({ flow }: { flow: RegistrationFlow }) {
  const { documentType, busy } = useStore(flow.store)
  const { sides, pdf } = documentRules[documentType]

  return (
    <StepForm
      flow={flow}
      title={tr('auth.documents.title')}
      text={tr('auth.documents.subtitle')}
      onReady={() => flow.register()}
    >
      <AppDropdown
        label={tr('auth.document.choose')}
        value={documentType}
        choices={typeChoices.map(({ value, label }) => ({ value, label: tr(label) }))}
        onChange={type => flow.chooseDocumentType(type ?? 'NATIONAL_ID')}
      />
      {sides.map(side => (
        <DocumentField key={`${documentType} ${side}`} flow={flow} side={side} />
      ))}
      <AppNotice>
        <p>{tr('auth.document.storage_notice')}</p>
        {/* Photos are made to fit; only a finished document can be too large. */}
        {pdf && <p className="mt-2">{tr('auth.document.size_notice', { max: fileLimit(documentType).text })}</p>}
      </AppNotice>

      <h3 className="text-lg font-bold">رمز التحقق للتقديم</h3>
      <CodeField flow={flow} hint="أدخل الرمز الحالي أو اضغط إعادة إرسال رمز" />
      <p className="text-sm text-muted">
        لأمان حسابك لا يتم حفظ رمز التحقق عند إغلاق التطبيق، لكن المستندات والبيانات تبقى محفوظة.
      </p>
      <AppButton type="submit" wide label={tr('auth.submit_application')} busy={busy === 'registration'} />
      <AppButton outlined wide label={tr('auth.resend_otp')} busy={busy === 'code'} onPress={() => flow.resendCode()} />
      <BackButton />
    </StepForm>
  )
}

const sideLabels = { FRONT: 'auth.document.front', BACK: 'auth.document.back', MAIN: 'auth.document.file' }

function DocumentField({ flow, side }: { flow: RegistrationFlow; side: DocumentSide }) {
  const { documentType, documents } = useStore(flow.store)
  const { images, pdf } = documentRules[documentType]
  const held = documents.find(one => one.documentType === documentType && one.side === side)
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState<string>()
  const file = useMemo(
    () => held && { name: held.fileName, type: held.mimeType, bytes: fromBase64(held.fileContentBase64) },
    [held],
  )

  const hold = async (file: PickedFile | null) => {
    setBusy(true)
    setError(undefined)
    try {
      await flow.holdDocument(side, file)
    } catch (error) {
      setError(UserFacingError.message(error, { fallback: tr('auth.document.pick_failed') }))
    }
    setBusy(false)
  }

  return (
    <AppFileField
      label={tr(sideLabels[side])}
      file={file}
      onChange={hold}
      images={images}
      extensions={pdf ? ['pdf'] : undefined}
      help={held ? undefined : tr('auth.document.not_uploaded')}
      error={error}
      busy={busy}
    />
  )
}

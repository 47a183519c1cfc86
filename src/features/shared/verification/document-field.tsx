import { FileCard, fileUrlOf } from '@/shell/files/file-card'
import type { useUpload } from '@/shell/files/use-attachments'
import { AppButton } from '@/ui/buttons/app-button'
import { AppTextField } from '@/ui/fields/app-text-field'
import { useLatestValue } from '@/ui/fields/use-latest-value'
import UploadIcon from '~icons/material-symbols/upload-file-rounded'

export const noDocument = { fileName: '', fileUrl: '', isUploaded: false }
export type DocumentValue = typeof noDocument

export const isComplete = (document: DocumentValue) => Boolean(document.fileName.trim() && document.fileUrl.trim())

interface DocumentFieldProps {
  value: DocumentValue
  onChange: (document: DocumentValue) => void
  error?: string
  labels: { upload: string; name: string; link: string }
  organizationId: string
  /** The form's own, since it must not be sent while a file is on its way. */
  upload: ReturnType<typeof useUpload>
}

/** A verification document: a file that is uploaded here, or the name and address of one that is there already. */
export function DocumentField({ value, onChange, error, labels, organizationId, upload }: DocumentFieldProps) {
  const change = useLatestValue(value, onChange)
  if (value.isUploaded) {
    return <FileCard file={{ url: value.fileUrl, fileName: value.fileName }} onRemove={() => onChange(noDocument)} />
  }
  const pick = async () => {
    const purpose = { purpose: 'VERIFICATION_DOCUMENT', resourceType: 'ORGANIZATION', resourceId: organizationId }
    const file = await upload.pick({ ...purpose, organizationId })
    if (!file) return
    onChange({ fileName: file.fileName, fileUrl: fileUrlOf({ id: file.id, url: file.downloadUrl }), isUploaded: true })
  }
  const field = (name: 'fileName' | 'fileUrl') => ({
    value: value[name],
    onChange: (text: string) => change(now => ({ ...now, [name]: text })),
  })
  return (
    <div className="grid grid-cols-1 gap-1">
      <AppButton tone="soft" icon={UploadIcon} label={labels.upload} busy={upload.busy} onPress={pick} />
      {error && (
        <p role="alert" tabIndex={-1} aria-invalid className="text-sm font-bold text-danger">
          {error}
        </p>
      )}
      <details>
        <summary className="cursor-pointer py-3 text-sm text-muted">أو أدخل اسم الملف ورابطه</summary>
        <div className="grid gap-3 sm:grid-cols-2">
          <AppTextField label={labels.name} {...field('fileName')} />
          <AppTextField label={labels.link} hint="https://..." {...field('fileUrl')} />
        </div>
      </details>
    </div>
  )
}

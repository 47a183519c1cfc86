import type { ReactNode } from 'react'
import { previewKindOf } from '@/core/files/secure-files'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppIconButton } from '@/ui/buttons/app-button'
import { fileSize } from '@/ui/fields/app-file-field'
import { isolate } from '@/ui/text/isolate'
import AttachIcon from '~icons/material-symbols/attach-file-rounded'
import CloseIcon from '~icons/material-symbols/close-rounded'
import ImageIcon from '~icons/material-symbols/image-outline-rounded'
import PdfIcon from '~icons/material-symbols/picture-as-pdf-outline-rounded'
import EyeIcon from '~icons/material-symbols/visibility-outline-rounded'
import { showSecureFilePreview } from './show-secure-file-preview'

/** A file on the server, found by its address or by the id of its upload. With neither it cannot be opened. */
export interface StoredFile {
  id?: string | null
  url?: string | null
  fileName?: string | null
  mimeType?: string | null
  sizeBytes?: number | null
}

export const fileUrlOf = ({ url, id }: StoredFile) =>
  url?.trim() || (id ? `/api/v1/files/uploaded-files/${encodeURIComponent(id)}/secure-view` : '')

interface FileCardProps {
  file: StoredFile
  /** What the file is, in place of its name: "السجل التجاري". */
  title?: string
  /** In place of the size: a date, a status. */
  note?: ReactNode
  /** A picture shows itself. Without this nothing is downloaded before the person asks for it. */
  picture?: boolean
  /** In place of the preview. */
  onOpen?: () => void
  onRemove?: () => void
  /** At the end of the row: a status, a button. */
  trailing?: ReactNode
}

const icons = { image: ImageIcon, pdf: PdfIcon, other: AttachIcon }

/** A proof, a document or an attachment; a press opens its preview. */
export function FileCard({ file, title, note, picture, onOpen, onRemove, trailing }: FileCardProps) {
  const shown = { fileName: file.fileName?.trim() ?? '', mimeType: file.mimeType ?? '', fileUrl: fileUrlOf(file) }
  const kind = previewKindOf(shown)
  const Icon = icons[kind]
  const name = title || shown.fileName || (kind === 'pdf' ? 'ملف PDF' : 'مرفق')
  const open = onOpen ?? (shown.fileUrl ? () => showSecureFilePreview({ ...shown, title: name }) : undefined)

  if (picture && kind === 'image' && shown.fileUrl) {
    return (
      <button
        type="button"
        aria-label={`معاينة ${name}`}
        onClick={open}
        className="relative block h-40 w-56 max-w-full overflow-hidden rounded-field"
      >
        <BrintovaSmartImage source={shown.fileUrl} />
        <span className="absolute end-2 bottom-2 flex items-center gap-1 rounded-full bg-black/65 px-2.5 py-1 text-xs font-bold text-white">
          <EyeIcon aria-hidden className="size-4" />
          معاينة
        </span>
      </button>
    )
  }

  const detail = note ?? (file.sizeBytes ? <bdi>{fileSize(file.sizeBytes)}</bdi> : null)
  return (
    <div className="flex min-w-0 items-center gap-1 rounded-field border border-line bg-surface pe-1 text-ink">
      <button
        type="button"
        disabled={!open}
        onClick={open}
        className="flex min-w-0 flex-1 items-center gap-3 rounded-field p-2 text-start"
      >
        <span className="grid size-10 shrink-0 place-items-center rounded-lg bg-primary-soft text-primary-ink">
          <Icon aria-hidden className="size-6" />
        </span>
        <span className="min-w-0 flex-1 text-sm">
          <bdi className="block truncate text-right font-bold">{name}</bdi>
          {detail && <span className="block text-muted">{isolate(detail)}</span>}
        </span>
        {open && !onOpen && <EyeIcon aria-hidden className="size-5 shrink-0 text-muted" />}
      </button>
      {trailing}
      {onRemove && <AppIconButton icon={CloseIcon} label={`إزالة ${name}`} onPress={onRemove} />}
    </div>
  )
}

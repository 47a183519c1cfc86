import { Suspense, useEffect, useState } from 'react'
import {
  decodeBase64File,
  previewErrorMessage,
  previewKindOf,
  type SecureDownloadedFile,
  secureFileRepository,
} from '@/core/files/secure-files'
import { toBase64 } from '@/platform/base64'
import { cx } from '@/ui/cx'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppErrorState, AppLoadingState } from '@/ui/feedback/states'
import { AppZoomView } from '@/ui/layout/app-zoom-view'
import { keepTrying, lazyPage } from '@/ui/lazy'
import FileIcon from '~icons/material-symbols/draft-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'

const PdfView = lazyPage(() =>
  keepTrying(async () => (await import('./pdf-view')).PdfView)
    // A new release may have replaced the reader, and nothing above a dialog would tell.
    .catch(() => () => <AppErrorState message={previewErrorMessage()} onRetry={() => location.reload()} />),
)

export interface PreviewedFile {
  title: string
  fileName?: string | null
  mimeType?: string | null
  /** The file itself, where the page already has it. */
  dataUrl?: string | null
  /** Where the server keeps it. */
  fileUrl?: string | null
}

type Opened = SecureDownloadedFile | { problem: string }

async function openFile({ dataUrl, fileUrl, fileName, mimeType }: PreviewedFile): Promise<Opened> {
  const named = (found: SecureDownloadedFile): SecureDownloadedFile => ({
    bytes: found.bytes,
    fileName: fileName?.trim() || found.fileName,
    mimeType: mimeType?.trim() || found.mimeType,
  })
  const held = decodeBase64File(dataUrl)
  if (held?.bytes.length) return named(held)
  const path = fileUrl?.trim()
  if (!path) return { problem: 'لا توجد بيانات ملف قابلة للفتح.' }
  try {
    const found = await secureFileRepository.download({ path })
    return found.bytes.length ? named(found) : { problem: previewErrorMessage() }
  } catch (error) {
    return { problem: previewErrorMessage(error) }
  }
}

/** A protected file over the whole screen. Fetched with the person's own rights when the page does not hold it. */
export function SecureFilePreview({ answer, ...file }: PreviewedFile & Asked<void>) {
  return (
    <AppDialog kind="page" title={file.title} onDismiss={() => answer()}>
      <SecureFileView {...file} />
    </AppDialog>
  )
}

/** The same inside a page or a dialog. It opens its file once: give it a `key` where the file can change. */
export function SecureFileView(file: PreviewedFile) {
  const [opening] = useState(() => openFile(file))
  const [state, setState] = useState<Opened | null>(null)
  useEffect(() => {
    opening.then(setState)
  }, [opening])

  if (state === null) return <AppLoadingState />
  if (!('problem' in state)) return <SecureFilePreviewBody {...state} fileUrl={file.fileUrl ?? ''} />
  return (
    <div role="alert" className="grid h-full place-content-center justify-items-center gap-4 text-center font-bold">
      <LockIcon aria-hidden className="size-14 text-muted" />
      {state.problem}
    </div>
  )
}

export function SecureFilePreviewBody(file: SecureDownloadedFile & { fileUrl: string }) {
  const { bytes, mimeType, fileName } = file
  const kind = previewKindOf(file)
  if (kind === 'image') return <PreviewedImage bytes={bytes} name={fileName} isSvg={mimeType.startsWith('image/svg')} />
  if (kind === 'pdf') {
    return (
      <Suspense fallback={<AppLoadingState />}>
        <PdfView bytes={bytes} />
      </Suspense>
    )
  }
  return (
    <div className="grid h-full place-content-center justify-items-center gap-4 text-center">
      <FileIcon aria-hidden className="size-14 text-muted" />
      <p>{`تم تحميل الملف، لكن المعاينة المباشرة لا تدعم هذا النوع: ${mimeType}`}</p>
      <p className="font-bold">{fileName}</p>
    </div>
  )
}

/** An SVG need not have a size of its own, and would then be drawn with none. */
const svgWidth = 'w-[min(80vw,40rem)]'

/** Only ever drawn as a picture: as a document of its own, the same file could run scripts. */
function PreviewedImage({ bytes, name, isSvg }: { bytes: Uint8Array; name: string; isSvg: boolean }) {
  const [source, setSource] = useState('')
  useEffect(() => {
    // An SVG is drawn only when its type is told; a data URL tells it without giving the file this app's origin.
    if (isSvg) return setSource(`data:image/svg+xml;base64,${toBase64(bytes)}`)
    const url = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>]))
    setSource(url)
    return () => URL.revokeObjectURL(url)
  }, [bytes, isSvg])
  return (
    <AppZoomView label={name}>
      {source && (
        <img
          src={source}
          alt={name}
          draggable={false}
          className={cx('max-h-[calc(0.8*var(--screen))] max-w-full object-contain', isSvg && svgWidth)}
        />
      )}
    </AppZoomView>
  )
}

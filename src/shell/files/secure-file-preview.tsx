import { Suspense, useEffect, useState } from 'react'
import {
  decodeBase64File,
  previewErrorMessage,
  previewKindOf,
  type SecureDownloadedFile,
  secureFileRepository,
} from '@/core/files/secure-files'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppLoadingState } from '@/ui/feedback/states'
import { AppZoomView } from '@/ui/layout/app-zoom-view'
import { lazyPart } from '@/ui/lazy'
import FileIcon from '~icons/material-symbols/draft-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'

const PdfView = lazyPart(async () => (await import('./pdf-view')).PdfView)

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
  const [opening] = useState(() => openFile(file))
  const [state, setState] = useState<Opened | null>(null)
  useEffect(() => {
    opening.then(setState)
  }, [opening])

  return (
    <AppDialog kind="page" title={file.title} onDismiss={() => answer()}>
      {state === null ? (
        <AppLoadingState />
      ) : 'problem' in state ? (
        <div role="alert" className="grid h-full place-content-center justify-items-center gap-4 text-center font-bold">
          <LockIcon aria-hidden className="size-14 text-muted" />
          {state.problem}
        </div>
      ) : (
        <SecureFilePreviewBody {...state} fileUrl={file.fileUrl ?? ''} />
      )}
    </AppDialog>
  )
}

export function SecureFilePreviewBody(file: SecureDownloadedFile & { fileUrl: string }) {
  const { bytes, mimeType, fileName } = file
  const kind = previewKindOf(file)
  if (kind === 'image') return <PreviewedImage bytes={bytes} name={fileName} />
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

/** Only ever drawn as a picture: as a document of its own, the same file could run scripts. */
function PreviewedImage({ bytes, name }: { bytes: Uint8Array; name: string }) {
  const [source, setSource] = useState('')
  useEffect(() => {
    const url = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>]))
    setSource(url)
    return () => URL.revokeObjectURL(url)
  }, [bytes])
  return (
    <AppZoomView label={name}>
      {source && <img src={source} alt={name} draggable={false} className="max-h-[80dvh] max-w-full object-contain" />}
    </AppZoomView>
  )
}

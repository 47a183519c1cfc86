import { type JsonMap, toMaps, toText, toWhole } from '@/core/read/read'
import { tr } from '@/core/texts/texts'
import { toBase64 } from '@/platform/base64'
import { scaleImage } from '@/platform/image-scaling'
import type { PickedFile } from '@/platform/pick-files'

export type DocumentType = 'NATIONAL_ID' | 'PASSPORT' | 'BANK_STATEMENT' | 'COMMERCIAL_REGISTRATION'
export type DocumentSide = 'FRONT' | 'BACK' | 'MAIN'

interface DocumentRule {
  label: string
  sides: readonly DocumentSide[]
  images: boolean
  pdf: boolean
}

export const documentRules: Record<DocumentType, DocumentRule> = {
  NATIONAL_ID: { label: 'auth.document.national_id', sides: ['FRONT', 'BACK'], images: true, pdf: false },
  PASSPORT: { label: 'auth.document.passport', sides: ['MAIN'], images: true, pdf: false },
  BANK_STATEMENT: { label: 'auth.document.bank_statement', sides: ['MAIN'], images: false, pdf: true },
  COMMERCIAL_REGISTRATION: { label: 'auth.document.commercial_registration', sides: ['MAIN'], images: true, pdf: true },
}

/** As the server takes it and the draft keeps it. */
export interface VerificationDocument {
  documentType: string
  side: string
  fileName: string
  mimeType: string
  fileSizeBytes: number
  fileContentBase64: string
}

/** All files of an application travel inside one request, over networks that break off long ones. */
export const fileLimit = (type: DocumentType) =>
  documentRules[type].sides.length > 1
    ? { bytes: 240 * 1024, text: '240.0 KB' }
    : { bytes: 700 * 1024, text: '700.0 KB' }

const mimeTypes = { pdf: 'application/pdf', png: 'image/png', jpg: 'image/jpeg', jpeg: 'image/jpeg' } as const

const isAccepted = (type: DocumentType, extension: string): extension is keyof typeof mimeTypes =>
  Object.hasOwn(mimeTypes, extension) && (extension === 'pdf' ? documentRules[type].pdf : documentRules[type].images)

/** Photos are scaled until they fit. Fails with the sentence that tells the person what is wrong with the file. */
export async function prepareDocument(
  documentType: DocumentType,
  side: DocumentSide,
  file: PickedFile,
  scale = scaleImage,
): Promise<VerificationDocument> {
  const extension = file.name.split('.').at(-1)?.toLowerCase() ?? ''
  if (!file.bytes.length) throw new Error(tr('auth.document.read_failed'))
  if (!isAccepted(documentType, extension)) throw new Error(tr('auth.document.invalid_type'))

  const limit = fileLimit(documentType)
  let fitting: PickedFile | null = { ...file, type: mimeTypes[extension] }
  if (file.bytes.length > limit.bytes) {
    const limits = { maxWidth: 2000, maxHeight: 2000, maxBytes: limit.bytes }
    fitting = extension === 'pdf' ? null : await scale(fitting, limits)
  }
  if (!fitting) throw new Error(tr('auth.document.file_too_large', { max: limit.text }))
  return {
    documentType,
    side,
    fileName: fitting.name,
    mimeType: fitting.type,
    fileSizeBytes: fitting.bytes.length,
    fileContentBase64: toBase64(fitting.bytes),
  }
}

/** The documents of a stored draft; one without content is none. */
export function readDocuments(stored: unknown): VerificationDocument[] {
  const text = (document: JsonMap, key: string, otherwise: string) => toText(document[key] ?? otherwise)
  return toMaps(stored)
    .map(document => ({
      documentType: text(document, 'documentType', 'NATIONAL_ID'),
      side: text(document, 'side', 'FRONT'),
      fileName: text(document, 'fileName', 'document'),
      mimeType: text(document, 'mimeType', 'application/octet-stream'),
      fileSizeBytes: toWhole(document.fileSizeBytes) ?? 0,
      fileContentBase64: text(document, 'fileContentBase64', ''),
    }))
    .filter(document => document.fileContentBase64)
}

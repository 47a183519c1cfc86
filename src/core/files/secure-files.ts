import { type ApiClient, apiClient } from '@/core/http/api-client'
import { TransportFailure } from '@/core/http/transport'
import { first, firstText, isMap, type JsonMap, toText, toWhole } from '@/core/read/read'
import { fromBase64, toBase64 } from '@/platform/base64'

export interface SecureUploadedFile {
  id: string
  fileName: string
  mimeType: string
  sizeBytes: number
  downloadUrl: string | null
}

export const SecureUploadedFile = {
  fromMap(map: JsonMap): SecureUploadedFile {
    const size = first(map, 'size', 'fileSizeBytes', 'file_size_bytes', 'sizeBytes', 'size_bytes')
    const mimeType = first(map, 'mimeType', 'mime_type', 'contentType', 'content_type')
    const downloadUrl = first(map, 'downloadUrl', 'download_url', 'file_download_url')
    return {
      id: firstText(map, 'id', 'publicId', 'public_id', 'fileId', 'file_id'),
      fileName: firstText(map, 'fileName', 'file_name', 'name'),
      mimeType: toText(mimeType ?? 'application/octet-stream'),
      sizeBytes: typeof size === 'number' ? Math.trunc(size) : (toWhole(size) ?? 0),
      downloadUrl: downloadUrl === undefined ? null : toText(downloadUrl),
    }
  },
}

export interface SecureDownloadedFile {
  bytes: Uint8Array
  mimeType: string
  fileName: string
}

export interface SecureUpload {
  bytes: Uint8Array
  fileName: string
  mimeType: string
  purpose: string
  resourceType: string
  resourceId?: string | null
  organizationId?: string | null
}

/** The largest file that the server takes. */
const mostBytes = 10 * 1024 * 1024

/** Files that only the people concerned may see: receipts, attachments, evidence. */
export class SecureFileRepository {
  constructor(private readonly api: Pick<ApiClient, 'post' | 'download'>) {}

  async upload({ bytes, ...file }: SecureUpload): Promise<SecureUploadedFile> {
    if (!bytes.length) throw new Error('الملف المختار فارغ')
    if (bytes.length > mostBytes) throw new Error('حجم الملف أكبر من 10 ميجابايت')
    const reply = await this.api.post('/files', {
      data: {
        fileName: file.fileName.trim() || 'attachment',
        mimeType: file.mimeType.trim() || 'application/octet-stream',
        fileSizeBytes: bytes.length,
        fileContentBase64: toBase64(bytes),
        purpose: file.purpose.trim() || 'general',
        organizationId: file.organizationId?.trim() || undefined,
        resourceType: file.resourceType.trim() || undefined,
        resourceId: file.resourceId?.trim() || undefined,
        publicRead: false,
      },
    })
    const record = isMap(reply.data) ? (reply.data.data ?? reply.data) : null
    const uploaded = isMap(record) ? SecureUploadedFile.fromMap(record) : null
    if (!uploaded?.id) throw new Error('لم يكتمل رفع الملف. ارفعه مرة أخرى.')
    return uploaded
  }

  /** `path` is a path or a whole address of a stored file; name and type serve when the server tells none. */
  async download(file: { path: string; fileName?: string; mimeType?: string }): Promise<SecureDownloadedFile> {
    const { bytes, headers } = await this.read(toServerPath(file.path))
    return {
      bytes,
      mimeType: headers.get('content-type') ?? file.mimeType ?? 'application/octet-stream',
      fileName: fileNameFromHeader(headers.get('content-disposition')) ?? file.fileName ?? 'file',
    }
  }

  private async read(path: string) {
    try {
      return await this.api.download(path)
    } catch (failure) {
      const securePath = statusOf(failure) === 403 && secureViewPath(path)
      if (!securePath) throw failure
      return this.api.download(securePath)
    }
  }
}

export const secureFileRepository = new SecureFileRepository(apiClient)

const statusOf = (failure: unknown) => (failure instanceof TransportFailure ? failure.response?.status : undefined)

/** Whatever host an address names: the file is asked of our server, with the person's own rights. */
function toServerPath(address: string) {
  const path = address.trim().replace(/^[a-z][a-z\d+.-]*:(\/\/[^/?#]*)?/i, '')
  return `/${path.replace(/#.*/, '').replace(/^\/?(api\/v1\/)?/, '')}`
}

function secureViewPath(path: string) {
  const id = /\/files\/uploaded-files\/([^/?]+)\/(?:view|download)(?:\?.*)?$/i.exec(path)?.[1]?.trim()
  return id && `/files/uploaded-files/${id}/secure-view`
}

function fileNameFromHeader(header: string | null) {
  const encoded = /filename\*=UTF-8''([^;]+)/.exec(header ?? '')?.[1]
  try {
    if (encoded) return decodeURIComponent(encoded)
  } catch {
    // The file is here all the same; it only needs another name.
  }
  return /filename="?([^";]+)"?/.exec(header ?? '')?.[1]
}

/** A data URL or bare Base64. */
export function decodeBase64File(text: string | null | undefined): SecureDownloadedFile | null {
  const [, mimeType, payload] = /^data:([^;,]+)?;base64,(.*)$/is.exec(text?.trim() ?? '') ?? []
  const base64 = (payload ?? text ?? '').replace(/\s+/g, '')
  if (!base64) return null
  try {
    const type = mimeType?.trim() ?? 'application/octet-stream'
    return { bytes: fromBase64(base64), fileName: 'attachment', mimeType: type }
  } catch {
    return null
  }
}

export type PreviewKind = 'image' | 'pdf' | 'other'

/** The view that can show a file; the name counts too, since servers often send no proper type. */
export function previewKindOf(file: { mimeType: string; fileName: string; fileUrl: string }): PreviewKind {
  const name = (file.fileName || file.fileUrl).toLowerCase()
  const type = file.mimeType.toLowerCase()
  if (type.startsWith('image/') || /\.(jpe?g|png|webp)$/.test(name)) return 'image'
  return type === 'application/pdf' || name.endsWith('.pdf') ? 'pdf' : 'other'
}

/** Why a file cannot be shown; no error stands for an empty file. */
export function previewErrorMessage(error?: unknown) {
  const status = statusOf(error)
  if (status === 403) return 'ليس لديك صلاحية للوصول إلى هذا المرفق، أو لم يعد الملف متاحًا لهذا الحساب.'
  if (status === 404) return 'تعذر العثور على الملف. قد يكون الرابط قديمًا أو تم حذف المرفق.'
  return status
    ? `تعذر فتح الملف حاليًا. رمز الخطأ: ${status}`
    : 'تعذر فتح الملف حاليًا. تأكد من الاتصال ومن صلاحية الحساب ثم جرّب مرة أخرى.'
}

import { secureFileRepository } from '@/core/files/secure-files'
import { fileUrlOf, type StoredFile } from '@/shell/files/file-card'
import { useExport } from '@/shell/page/use-export'

/** Saves a protected file into the downloads. `failed` stands before the reason of a failure. */
export function useAttachmentDownload(failed: string) {
  const saving = useExport(
    async (file: StoredFile) => {
      const { bytes, fileName } = await secureFileRepository.download({
        path: fileUrlOf(file),
        fileName: file.fileName || undefined,
        mimeType: file.mimeType || undefined,
      })
      return { name: fileName, bytes }
    },
    { done: name => `تم حفظ المرفق: ${name}`, unsaved: 'تعذر حفظ المرفق', failed: reason => failed + reason },
  )
  return (file: StoredFile) => void (fileUrlOf(file) && saving.run(file))
}

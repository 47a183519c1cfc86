import { attachmentTypeOf, attachmentTypes } from '@/core/files/attachment-types'
import { type SecureUploadedFile, secureFileRepository } from '@/core/files/secure-files'
import { apiClient } from '@/core/http/api-client'
import { type PickedFile, pickDocument, pickImage } from '@/platform/pick-files'
import { AppTile } from '@/ui/cards/app-tile'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import { type Asked, ask } from '@/ui/dialogs/ask'
import ImageIcon from '~icons/material-symbols/image-outline-rounded'
import CameraIcon from '~icons/material-symbols/photo-camera-outline-rounded'
import GalleryIcon from '~icons/material-symbols/photo-library-outline-rounded'
import PdfIcon from '~icons/material-symbols/picture-as-pdf-outline-rounded'

export interface AttachmentPurpose {
  purpose: string
  resourceType: string
  resourceId?: string
  organizationId?: string
  imagesOnly?: boolean
  /** Takes over the telling of a failure. True sends the same file again: a photo just taken is kept nowhere else. */
  onFailure?: (fileName: string, error: unknown) => Promise<boolean>
}

/** A photo, a picture or a document of the person's choice, stored where only those concerned can see it. */
export const AfterSalesAttachmentPicker = {
  async pickAndUpload({
    imagesOnly = false,
    onFailure,
    ...purpose
  }: AttachmentPurpose): Promise<SecureUploadedFile | null> {
    const file = await ask(ChooseSource, { imagesOnly })
    if (!file) return null
    const mimeType = attachmentTypeOf(file.name)
    for (;;) {
      try {
        if (!mimeType) throw new Error('نوع الملف غير مدعوم')
        const { bytes, name: fileName } = file
        // A press of its own: it must not end with an older one that is still busy.
        return await apiClient.once(() => secureFileRepository.upload({ ...purpose, bytes, fileName, mimeType }))
      } catch (error) {
        if (!onFailure) throw error
        if (!(await onFailure(file.name, error))) return null
      }
    }
  },
}

/** Answers with the pick itself: the browser opens it only while the press is fresh. */
function ChooseSource({ imagesOnly, answer }: { imagesOnly: boolean } & Asked<Promise<PickedFile | null>>) {
  const extensions = Object.keys(attachmentTypes).filter(extension => !imagesOnly || extension !== 'pdf')
  return (
    <AppDialog kind="sheet" title={imagesOnly ? 'إضافة صورة' : 'إضافة مرفق'} onDismiss={() => answer()}>
      <div className="-my-3 divide-y divide-line">
        <AppTile icon={CameraIcon} title="التقاط صورة" onPress={() => answer(pickImage('camera'))} />
        <AppTile icon={GalleryIcon} title="اختيار صورة" onPress={() => answer(pickImage('gallery'))} />
        <AppTile
          icon={imagesOnly ? ImageIcon : PdfIcon}
          title={imagesOnly ? 'اختيار صورة من الملفات' : 'اختيار صورة أو PDF'}
          onPress={() => answer(pickDocument(extensions))}
        />
      </div>
    </AppDialog>
  )
}

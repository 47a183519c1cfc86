import { useState } from 'react'
import type { SecureUploadedFile } from '@/core/files/secure-files'
import { UserFacingError } from '@/core/http/api-exception'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { showSnack } from '@/ui/feedback/snack'
import AddPhotoIcon from '~icons/material-symbols/add-photo-alternate-outline-rounded'
import CloseIcon from '~icons/material-symbols/close-rounded'
import ShieldIcon from '~icons/material-symbols/shield-outline-rounded'
import { AfterSalesAttachmentPicker } from './pick-and-upload'

/** The pictures of a review. They are sent as soon as they are chosen, so the review itself stays small. */
export function useReviewImages(orderId: string) {
  const [images, setImages] = useState<readonly SecureUploadedFile[]>([])
  const [uploading, setUploading] = useState(false)
  const add = async () => {
    setUploading(true)
    try {
      const image = await AfterSalesAttachmentPicker.pickAndUpload({
        purpose: 'REVIEW_ATTACHMENT',
        resourceType: 'REVIEW_DRAFT',
        resourceId: orderId,
        imagesOnly: true,
      })
      if (image) setImages(now => [...now, image])
    } catch (error) {
      showSnack(`تعذر رفع الصورة بأمان: ${UserFacingError.message(error)}`, { tone: 'danger' })
    }
    setUploading(false)
  }
  const remove = (image: SecureUploadedFile) => setImages(now => now.filter(other => other !== image))
  return { images, uploading, add, remove }
}

export function ReviewAttachments({ images, uploading, add, remove }: ReturnType<typeof useReviewImages>) {
  return (
    <div className="grid gap-2">
      <AppButton
        outlined
        icon={AddPhotoIcon}
        label={uploading ? 'جاري الرفع والفحص...' : 'إضافة صورة للتقييم'}
        onPress={uploading || images.length >= 4 ? undefined : add}
      />
      {images.map(image => (
        <div key={image.id} className="flex items-center gap-2">
          <ShieldIcon aria-hidden className="size-5 shrink-0 text-success" />
          <bdi className="min-w-0 flex-1 truncate text-right">{image.fileName}</bdi>
          <AppIconButton icon={CloseIcon} label={`إزالة ${image.fileName}`} onPress={() => remove(image)} />
        </div>
      ))}
    </div>
  )
}

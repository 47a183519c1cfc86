import { useRef } from 'react'
import { counted } from '@/core/format/counted'
import type { MaintenanceOrder } from '@/data/maintenance/orders/maintenance-order'
import { FileCard } from '@/shell/files/file-card'
import type { useUpload } from '@/shell/files/use-attachments'
import { AppButton } from '@/ui/buttons/app-button'
import { confirm } from '@/ui/dialogs/confirm'
import AddPhotoIcon from '~icons/material-symbols/add-a-photo-outline-rounded'

export type Photo = { id: string; fileName: string; mimeType: string }

export const idsOf = (photos: Photo[]) => photos.map(photo => photo.id)

const mostPhotos = 20

interface PhotosFieldProps {
  order: MaintenanceOrder
  upload: ReturnType<typeof useUpload>
  value: Photo[]
  onChange: (photos: Photo[]) => void
  error?: string
}

/** Photos of the car, one after another. They are values of the form, so its draft keeps them. */
export function PhotosField({ order, upload, value, onChange, error }: PhotosFieldProps) {
  const field = useRef<HTMLDivElement>(null)
  async function add(before: Photo[]) {
    const file = await upload.pick({
      purpose: 'MAINTENANCE_IMAGE',
      resourceType: 'MAINTENANCE_ORDER',
      resourceId: order.id,
      organizationId: order.workshop.id,
      imagesOnly: true,
    })
    if (!file) return
    const photos = [...before, { id: file.id, fileName: file.fileName, mimeType: file.mimeType }]
    onChange(photos)
    if (photos.length >= mostPhotos || !field.current) return
    const message = `تمت إضافة ${counted(photos.length, 'صورة', 'صور')}. هل تريد إضافة صورة أخرى؟`
    if (await confirm({ title: 'تم رفع الصورة', message, confirmLabel: 'إضافة أخرى', cancelLabel: 'اكتفاء' }))
      await add(photos)
  }
  return (
    <div ref={field} className="grid grid-cols-1 gap-2">
      <AppButton
        outlined
        icon={AddPhotoIcon}
        label="إضافة صورة"
        busy={upload.busy}
        onPress={value.length < mostPhotos ? () => add(value) : undefined}
        className="sm:justify-self-start"
      />
      {error && (
        <p role="alert" className="text-sm text-danger">
          {error}
        </p>
      )}
      {value.map(photo => (
        <FileCard
          key={photo.id}
          file={photo}
          onRemove={upload.busy ? undefined : () => onChange(value.filter(one => one !== photo))}
        />
      ))}
    </div>
  )
}

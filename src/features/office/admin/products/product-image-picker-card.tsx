import { useMemo } from 'react'
import type { ProductValues } from '@/data/admin/products/product-form'
import { ListingPicture } from '@/features/shared/listings/listing-picture'
import { toBase64 } from '@/platform/base64'
import { pickImage } from '@/platform/pick-files'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { showSnack } from '@/ui/feedback/snack'
import { AppTextField } from '@/ui/fields/app-text-field'
import type { Fields } from '@/ui/fields/use-fields'
import ImageIcon from '~icons/material-symbols/image-outline-rounded'
import CameraIcon from '~icons/material-symbols/photo-camera-outline-rounded'
import GalleryIcon from '~icons/material-symbols/photo-library-outline-rounded'

export function ProductImagePickerCard({ form }: { form: Fields<ProductValues> }) {
  const { picture, imageUrl } = form.values
  const picked = useMemo(() => picture && `data:image/jpeg;base64,${toBase64(picture.bytes)}`, [picture])
  const source = picked ?? imageUrl.trim()
  const setLink = (imageUrl: string) => form.set({ imageUrl, picture: null })

  async function pick(from: 'gallery' | 'camera') {
    try {
      const file = await pickImage(from, { maxWidth: 720, maxHeight: 720, quality: 45 })
      if (file?.bytes.length) form.set({ picture: file })
      else if (file) showSnack('الصورة المختارة فارغة', { tone: 'danger' })
    } catch {
      showSnack('تعذر اختيار الصورة', { tone: 'danger' })
    }
  }

  return (
    <AppPanel title="صورة المنتج" subtitle={source ? 'تغيير الصورة' : 'رفع صورة من الجهاز'} icon={ImageIcon} stack>
      <div className="flex flex-wrap items-center gap-4">
        <ListingPicture source={source} size="size-32" alt="صورة المنتج" />
        <div className="grid flex-[1_1_10rem] gap-2">
          <AppButton small outlined icon={GalleryIcon} label="من المعرض" onPress={() => pick('gallery')} />
          <AppButton small outlined icon={CameraIcon} label="من الكاميرا" onPress={() => pick('camera')} />
          {source && <AppButton small outlined tone="danger" label="إزالة الصورة" onPress={() => setLink('')} />}
        </div>
      </div>
      <AppTextField
        {...form.field('imageUrl')}
        label="رابط الصورة (اختياري)"
        // A picture that is stored as data is pages of text, and no link.
        value={picture || imageUrl.startsWith('data:') ? '' : imageUrl}
        onChange={setLink}
      />
    </AppPanel>
  )
}

import { ListingPicture } from '@/features/shared/listings/listing-picture'
import { toBase64 } from '@/platform/base64'
import { pickImage } from '@/platform/pick-files'
import { AppButton } from '@/ui/buttons/app-button'
import { AppPanel } from '@/ui/cards/app-panel'
import { showSnack } from '@/ui/feedback/snack'
import ImageIcon from '~icons/material-symbols/image-outline-rounded'
import CameraIcon from '~icons/material-symbols/photo-camera-outline-rounded'
import GalleryIcon from '~icons/material-symbols/photo-library-outline-rounded'
import type { ListingForm } from './listing-values'

interface PicturePanelProps {
  form: ListingForm
  /** The picture that the listing has now. */
  current?: string | null
  texts: Record<'gallery' | 'camera' | 'remove' | 'note' | 'picked' | 'failed', string>
}

export function PicturePanel({ form, current = null, texts }: PicturePanelProps) {
  const { picture } = form.values

  async function pick(source: 'gallery' | 'camera') {
    try {
      const file = await pickImage(source, { maxWidth: 420, maxHeight: 420, quality: 32 })
      if (!file) return
      if (!/\.(png|jpe?g)$/i.test(file.name))
        return showSnack('صيغة الصورة غير مدعومة. اختر PNG أو JPG', { tone: 'danger' })
      if (!file.bytes.length) return showSnack(texts.failed, { tone: 'danger' })
      form.set({ picture: { name: file.name, base64: toBase64(file.bytes) } })
      showSnack(texts.picked)
    } catch (error) {
      const isDenied = error instanceof DOMException && error.name === 'NotAllowedError'
      showSnack(isDenied ? 'لم يتم منح صلاحية الوصول للصور أو الكاميرا' : texts.failed, { tone: 'danger' })
    }
  }

  return (
    <AppPanel title="صورة المنتج *" icon={ImageIcon} stack>
      <div className="flex flex-wrap items-center gap-4">
        <ListingPicture
          source={picture ? `data:image/jpeg;base64,${picture.base64}` : current}
          size="size-32"
          alt="صورة المنتج"
        />
        <div className="grid flex-[1_1_10rem] gap-2">
          <AppButton small outlined icon={GalleryIcon} label={texts.gallery} onPress={() => pick('gallery')} />
          <AppButton small outlined icon={CameraIcon} label={texts.camera} onPress={() => pick('camera')} />
          {picture && (
            <AppButton small outlined tone="danger" label={texts.remove} onPress={() => form.set({ picture: null })} />
          )}
        </div>
      </div>
      <p className="text-sm text-muted">{texts.note}</p>
    </AppPanel>
  )
}

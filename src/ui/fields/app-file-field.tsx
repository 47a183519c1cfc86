import { type ReactNode, useEffect, useId, useState } from 'react'
import type { ImageLimits } from '@/platform/image-scaling'
import { type PickedFile, pickDocument, pickImage } from '@/platform/pick-files'
import { AppButton, AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import CloseIcon from '~icons/material-symbols/close-rounded'
import FileIcon from '~icons/material-symbols/draft-outline-rounded'
import CameraIcon from '~icons/material-symbols/photo-camera-outline-rounded'
import GalleryIcon from '~icons/material-symbols/photo-library-outline-rounded'
import UploadIcon from '~icons/material-symbols/upload-file-outline-rounded'

interface AppFileFieldProps {
  label: ReactNode
  file?: PickedFile | null
  onChange?: (file: PickedFile | null) => void
  /** Documents with these endings may be chosen. */
  extensions?: string[]
  /** Pictures may be taken or chosen. */
  images?: boolean
  imageLimits?: ImageLimits
  /** The buttons' words, where the short ones say too little. */
  sources?: { camera: string; gallery: string; files: string }
  help?: ReactNode
  error?: string
  busy?: boolean
}

export function AppFileField(props: AppFileFieldProps) {
  const { label, file, onChange, extensions, images = !extensions, imageLimits, help, busy } = props
  const { sources = { camera: 'الكاميرا', gallery: 'المعرض', files: 'اختيار ملف' } } = props
  const id = useId()
  const [failed, setFailed] = useState(false)
  const error = props.error ?? (failed ? 'تعذر فتح الملف. اختر ملفًا آخر.' : undefined)

  const choose = (pick: () => Promise<PickedFile | null>) =>
    onChange &&
    (async () => {
      setFailed(false)
      const picked = await pick().catch(() => setFailed(true))
      if (picked) onChange(picked)
    })

  return (
    <div
      role="group"
      aria-labelledby={id}
      aria-describedby={error || help ? `${id}-note` : undefined}
      className="min-w-0"
    >
      <div id={id} className="mb-1.5 text-sm font-bold">
        {label}
      </div>
      <div
        className={cx(
          'grid grid-cols-1 gap-3 rounded-field border border-dashed p-3',
          error ? 'border-danger' : 'border-field',
        )}
      >
        {file ? (
          <ChosenFile file={file} onRemove={onChange && !busy ? () => onChange(null) : undefined} />
        ) : (
          <div className="flex flex-wrap gap-2 *:grow">
            {images && (
              <>
                <AppButton
                  tone="soft"
                  icon={CameraIcon}
                  label={sources.camera}
                  busy={busy}
                  onPress={choose(() => pickImage('camera', imageLimits))}
                />
                <AppButton
                  tone="soft"
                  icon={GalleryIcon}
                  label={sources.gallery}
                  busy={busy}
                  onPress={choose(() => pickImage('gallery', imageLimits))}
                />
              </>
            )}
            {extensions && (
              <AppButton
                tone="soft"
                icon={UploadIcon}
                label={sources.files}
                busy={busy}
                onPress={choose(() => pickDocument(extensions, imageLimits))}
              />
            )}
          </div>
        )}
      </div>
      {(error || help) && (
        <p
          id={`${id}-note`}
          // For `focusFirstError`: the field itself is a group of buttons.
          data-invalid={error ? true : undefined}
          tabIndex={error ? -1 : undefined}
          className={cx('mt-1.5 text-sm outline-none', error ? 'font-bold text-danger' : 'text-muted')}
        >
          {error || help}
        </p>
      )}
    </div>
  )
}

function ChosenFile({ file, onRemove }: { file: PickedFile; onRemove?: () => void }) {
  return (
    <div className="flex items-center gap-3">
      <Thumbnail file={file} />
      <div className="min-w-0 flex-1">
        <bdi className="block truncate text-right font-bold">{file.name}</bdi>
        <bdi className="text-sm text-muted">{fileSize(file.bytes.length)}</bdi>
      </div>
      <AppIconButton icon={CloseIcon} label={`إزالة ${file.name}`} onPress={onRemove} />
    </div>
  )
}

function Thumbnail({ file }: { file: PickedFile }) {
  const [address, setAddress] = useState<string>()
  const isImage = file.type.startsWith('image/')
  useEffect(() => {
    if (!isImage) return
    const created = URL.createObjectURL(new Blob([file.bytes], { type: file.type }))
    setAddress(created)
    return () => URL.revokeObjectURL(created)
  }, [file, isImage])
  return (
    <span className="grid size-14 shrink-0 place-items-center overflow-hidden rounded-lg bg-sunken text-muted">
      {address ? (
        <img src={address} alt="" className="size-full object-cover" onError={() => setAddress(undefined)} />
      ) : (
        <FileIcon aria-hidden className="size-7" />
      )}
    </span>
  )
}

/** 2.0 MB, 240.0 KB */
export const fileSize = (bytes: number) =>
  bytes >= 1024 * 1024 ? `${(bytes / 1024 / 1024).toFixed(1)} MB` : `${(bytes / 1024).toFixed(1)} KB`

import { type PointerEvent, useRef, useState } from 'react'
import { BrintovaSmartImage } from '@/shell/images/brintova-smart-image'
import { AppIconButton } from '@/ui/buttons/app-button'
import { AppDialog } from '@/ui/dialogs/app-dialog'
import type { Asked } from '@/ui/dialogs/ask'
import { AppZoomView } from '@/ui/layout/app-zoom-view'
import NextIcon from '~icons/material-symbols/chevron-left-rounded'
import PreviousIcon from '~icons/material-symbols/chevron-right-rounded'

interface ImageViewerProps {
  title: string
  images: readonly string[]
  /** The picture to begin with. */
  start: number
}

/** The pictures one by one over the whole screen, each to be looked at closely. */
export function ImageViewer({ title, images, start, answer }: ImageViewerProps & Asked<void>) {
  const [shown, setShown] = useState(start)
  const turnTo = (index: number) => (images[index] === undefined ? undefined : () => setShown(index))
  const swipe = useSwipe(pages => turnTo(shown + pages)?.())
  const name = `الصورة ${shown + 1} من ${images.length}`
  return (
    <AppDialog kind="page" title={title} onDismiss={() => answer()}>
      <div className="flex h-full flex-col gap-3">
        <div {...swipe} className="-mx-5 -mt-5 min-h-0 flex-1 [container-type:size]">
          <AppZoomView key={shown} label={name}>
            <BrintovaSmartImage
              source={images[shown]}
              alt={name}
              fit="contain"
              eager
              className="h-[100cqh] w-[100cqw]"
            />
          </AppZoomView>
        </div>
        {images.length > 1 && (
          <div className="flex items-center justify-center gap-4">
            <AppIconButton icon={PreviousIcon} label="السابق" onPress={turnTo(shown - 1)} />
            <span className="font-bold">{`${shown + 1} من ${images.length}`}</span>
            <AppIconButton icon={NextIcon} label="التالي" onPress={turnTo(shown + 1)} />
          </div>
        )}
      </div>
    </AppDialog>
  )
}

/** One finger that moves sideways turns the page, unless the picture has been brought nearer: then it moves that. */
function useSwipe(onTurn: (pages: 1 | -1) => void) {
  const from = useRef<{ id: number; x: number; y: number } | null>(null)
  return {
    onPointerDown({ isPrimary, pointerId: id, clientX: x, clientY: y }: PointerEvent) {
      from.current = isPrimary ? { id, x, y } : null
    },
    onPointerUp({ currentTarget, pointerId, clientX, clientY }: PointerEvent) {
      const start = from.current
      from.current = null
      if (start?.id !== pointerId) return
      const across = clientX - start.x
      const picture = currentTarget.querySelector('img')
      const isNear = picture && picture.getBoundingClientRect().width > picture.offsetWidth + 1
      if (!isNear && Math.abs(across) > 60 && Math.abs(across) > 2 * Math.abs(clientY - start.y))
        onTurn(across > 0 ? 1 : -1)
    },
  }
}

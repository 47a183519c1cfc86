import { type ReactNode, useEffect, useState } from 'react'
import { imageSource } from '@/core/images/image-source'
import { cx } from '@/ui/cx'
import type { Icon } from '@/ui/icon'
import ImageIcon from '~icons/material-symbols/image-outline-rounded'

export interface BrintovaSmartImageProps {
  /** An address, a path on the server, or the picture itself as data. */
  source: string | null | undefined
  /** Empty when the text beside it says the same. */
  alt?: string
  fit?: 'cover' | 'contain'
  /** Stands in the place of a picture that is missing or cannot be shown. */
  icon?: Icon
  /** Shown while there is no source and while it loads. */
  placeholder?: ReactNode
  /** Shown in place of the icon. */
  errorView?: ReactNode
  /** For the picture that a page opens with. The others wait until they come near the screen. */
  eager?: boolean
  className?: string
}

/** A picture from wherever it may be. It fills the place that is given to it, and keeps that place while it loads. */
export function BrintovaSmartImage(props: BrintovaSmartImageProps) {
  // Another source starts from the beginning: no trace of the last picture, nor of its failure.
  return <Picture key={props.source} {...props} />
}

function Picture(props: BrintovaSmartImageProps) {
  const { alt = '', fit = 'cover', icon, placeholder, eager } = props
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading')
  const source = imageSource(props.source)
  const wait = placeholder ?? <ImagePlaceholder icon={props.source ? undefined : icon} />
  const failed = state === 'failed' || (!source && Boolean(props.source?.trim()))

  useEffect(() => {
    if (state !== 'failed') return
    // The line was gone, most likely: the picture comes when it is back.
    const again = () => setState('loading')
    addEventListener('online', again)
    return () => removeEventListener('online', again)
  }, [state])

  const drawn = failed ? null : source
  const path = drawn && 'protectedPath' in drawn && drawn.protectedPath
  // Not a `lazyPart`: when that fails, the whole page does.
  const [file, setFile] = useState<typeof import('./protected-image')>()
  useEffect(() => {
    if (path) import('./protected-image').then(setFile, () => setState('failed'))
  }, [path])

  const image = {
    decoding: 'async',
    draggable: false,
    onLoad: () => setState('shown'),
    onError: () => setState('failed'),
    className: cx('relative size-full', fit === 'cover' ? 'object-cover' : 'object-contain'),
  } as const

  return (
    <span className={cx('relative block size-full overflow-hidden', props.className)}>
      {state !== 'shown' && (
        <span className="absolute inset-0 block *:size-full">
          {failed ? (props.errorView ?? <ImagePlaceholder icon={icon} />) : wait}
        </span>
      )}
      {drawn && 'url' in drawn && (
        <img
          {...image}
          src={drawn.url}
          alt={alt}
          loading={eager ? 'eager' : 'lazy'}
          fetchPriority={eager ? 'high' : 'auto'}
        />
      )}
      {path && file && <file.ProtectedImage {...image} path={path} alt={alt} />}
    </span>
  )
}

function ImagePlaceholder({ icon: Shape = ImageIcon }: { icon?: Icon }) {
  return (
    <span className="grid place-items-center bg-sunken text-muted/60">
      <Shape aria-hidden className="size-2/5 max-h-14 max-w-14" />
    </span>
  )
}

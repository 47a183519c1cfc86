import { type ImgHTMLAttributes, useEffect, useRef, useState } from 'react'
import { secureFileRepository } from '@/core/files/secure-files'

interface ProtectedImageProps extends ImgHTMLAttributes<HTMLImageElement> {
  path: string
  onError: () => void
}

/** A picture that our server gives only to those who may see it, fetched when it comes near the screen. */
export function ProtectedImage({ path, onError, alt, ...image }: ProtectedImageProps) {
  const place = useRef<HTMLSpanElement>(null)
  const [url, setUrl] = useState('')
  const fail = useRef(onError)
  fail.current = onError

  useEffect(() => {
    let held = ''
    let closed = false
    const load = async () => {
      const { bytes } = await secureFileRepository.download({ path })
      if (closed) return
      // Always called a picture: opened by itself, a file of another kind could run scripts in the person's name.
      held = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: 'image/png' }))
      setUrl(held)
    }
    const near = new IntersectionObserver(
      entries => {
        if (!entries.some(entry => entry.isIntersecting)) return
        near.disconnect()
        load().catch(() => closed || fail.current())
      },
      { rootMargin: '400px' },
    )
    if (place.current) near.observe(place.current)
    return () => {
      closed = true
      near.disconnect()
      URL.revokeObjectURL(held)
    }
  }, [path])

  return url ? (
    <img {...image} src={url} alt={alt} onError={onError} />
  ) : (
    <span ref={place} className="block size-full" />
  )
}

import { type ReactNode, useEffect, useRef, useState } from 'react'

interface NearScreenProps {
  children: ReactNode
  /** Keeps the place until then, a class such as "min-h-96". */
  className?: string
}

/** Draws what it holds when the person comes near it, and keeps it from then on. */
export function NearScreen({ children, className }: NearScreenProps) {
  const place = useRef<HTMLDivElement>(null)
  const [isNear, setNear] = useState(false)
  useEffect(() => {
    if (!place.current || isNear) return
    const near = new IntersectionObserver(([entry]) => entry?.isIntersecting && setNear(true), { rootMargin: '400px' })
    near.observe(place.current)
    return () => near.disconnect()
  }, [isNear])
  return isNear ? children : <div ref={place} className={className} />
}

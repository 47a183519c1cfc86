import { Children, type ReactNode, useEffect, useRef, useState } from 'react'
import { AppIconButton } from '@/ui/buttons/app-button'
import { cx } from '@/ui/cx'
import NextIcon from '~icons/material-symbols/chevron-left-rounded'
import PreviousIcon from '~icons/material-symbols/chevron-right-rounded'

interface AppCarouselProps {
  /** What is shown here, for screen readers. */
  label: string
  /** The width of each, a class such as "*:w-56"; the next one should peek in. */
  items: string
  children: ReactNode
}

/** A row to swipe through; with a mouse it has buttons. What is far from the screen is not drawn yet. */
export function AppCarousel({ label, items, children }: AppCarouselProps) {
  const row = useRef<HTMLDivElement>(null)
  const all = Children.toArray(children)
  const [count, setCount] = useState(2)

  const turn = (pages: number) => () =>
    row.current?.scrollBy({ left: -pages * row.current.clientWidth * 0.85, behavior: 'smooth' })
  const button = 'border border-line bg-surface shadow-raised absolute! top-1/2 -translate-y-1/2'
  return (
    <section aria-label={label} className="group relative">
      <div
        ref={row}
        className={cx(
          '-mx-4 flex snap-x snap-mandatory scroll-px-4 gap-3 overflow-x-auto overscroll-x-contain px-4 py-1 [scrollbar-width:none] *:shrink-0 *:snap-start',
          items,
        )}
      >
        {all.slice(0, count)}
        {count < all.length && <End key={count} onNear={() => setCount(count + 4)} />}
      </div>
      <div className="hidden group-hover:pointer-fine:block">
        <AppIconButton icon={PreviousIcon} label="السابق" onPress={turn(-1)} className={cx(button, '-start-2')} />
        <AppIconButton icon={NextIcon} label="التالي" onPress={turn(1)} className={cx(button, '-end-2')} />
      </div>
    </section>
  )
}

function End({ onNear }: { onNear: () => void }) {
  const end = useRef<HTMLSpanElement>(null)
  const draw = useRef(onNear)
  useEffect(() => {
    const near = new IntersectionObserver(([entry]) => entry?.isIntersecting && draw.current(), {
      rootMargin: '400px 300px',
    })
    if (end.current) near.observe(end.current)
    return () => near.disconnect()
  }, [])
  return <span ref={end} aria-hidden className="w-px!" />
}

import { type ReactNode, useEffect, useRef, useState } from 'react'
import { cx } from '@/ui/cx'
import { Spinner } from '@/ui/feedback/spinner'
import RefreshIcon from '~icons/material-symbols/refresh-rounded'

const trigger = 72

interface AppRefreshIndicatorProps {
  children: ReactNode
  onRefresh: () => Promise<unknown>
}

/** Pull down at the top of the page to load it anew. The page itself scrolls, so the pull is read from the window. */
export function AppRefreshIndicator({ children, onRefresh }: AppRefreshIndicatorProps) {
  const [pull, setPull] = useState(0)
  const [refreshing, setRefreshing] = useState(false)
  const area = useRef<HTMLDivElement>(null)
  const refresh = useRef(onRefresh)
  refresh.current = onRefresh

  useEffect(() => {
    const element = area.current
    if (!element) return
    let from: { x: number; y: number } | null = null
    let distance = 0
    const start = ({ touches: [touch] }: TouchEvent) => {
      from =
        touch && scrollY <= 0 && !document.querySelector('dialog[open]') ? { x: touch.clientX, y: touch.clientY } : null
      distance = 0
    }
    const move = ({ touches: [touch] }: TouchEvent) => {
      if (!from || !touch) return
      const down = touch.clientY - from.y
      // A sideways swipe belongs to what lies under the finger.
      if (distance === 0 && (down < 0 || Math.abs(touch.clientX - from.x) > down)) {
        from = null
        return
      }
      distance = Math.min(down * 0.5, trigger * 1.3)
      setPull(distance)
    }
    const end = async () => {
      if (!from) return
      from = null
      setPull(0)
      if (distance < trigger) return
      setRefreshing(true)
      try {
        await refresh.current()
      } finally {
        setRefreshing(false)
      }
    }
    element.addEventListener('touchstart', start, { passive: true })
    element.addEventListener('touchmove', move, { passive: true })
    element.addEventListener('touchend', end)
    element.addEventListener('touchcancel', end)
    return () => {
      element.removeEventListener('touchstart', start)
      element.removeEventListener('touchmove', move)
      element.removeEventListener('touchend', end)
      element.removeEventListener('touchcancel', end)
    }
  }, [])

  return (
    <div ref={area} className="min-h-[60dvh]">
      {(pull > 0 || refreshing) && (
        <div
          role="status"
          aria-label="اسحب للتحديث"
          style={{ transform: `translateY(${refreshing ? 44 : pull}px)` }}
          className="pointer-events-none fixed inset-x-0 top-4 z-30 grid place-items-center"
        >
          <span className="grid size-11 place-items-center rounded-full bg-surface text-primary shadow-raised">
            {refreshing ? (
              <Spinner className="size-6" />
            ) : (
              <RefreshIcon className={cx('size-6 transition', pull >= trigger && 'rotate-180')} />
            )}
          </span>
        </div>
      )}
      {children}
    </div>
  )
}

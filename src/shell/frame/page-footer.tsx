import { type ReactNode, useLayoutEffect, useRef } from 'react'

/** Stays at the lower edge. Its height is told to the page as `--foot`, so that messages and the focus stay above it. */
export function PageFooter({ children }: { children: ReactNode }) {
  const footer = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const bar = footer.current
    if (!bar) return
    const { style } = document.documentElement
    const observer = new ResizeObserver(() => style.setProperty('--foot', `${bar.offsetHeight + 12}px`))
    observer.observe(bar)
    return () => {
      observer.disconnect()
      style.removeProperty('--foot')
    }
  }, [])
  return (
    <div
      ref={footer}
      data-footer
      className="sticky bottom-0 z-20 max-h-[calc(0.5*var(--screen))] overflow-y-auto border-t border-line bg-surface pb-[env(safe-area-inset-bottom)] print:hidden"
    >
      <div className="mx-auto max-w-[100rem] px-4 py-2 sm:px-6">{children}</div>
    </div>
  )
}

import { type PointerEvent, type ReactNode, useEffect, useRef, useState } from 'react'

const limits = { least: 0.5, most: 6 }
const still = { scale: 1, x: 0, y: 0 }
type View = typeof still

/** Zooms by `factor` while the point under the fingers, seen from the middle, stays where it is. */
function zoomed(view: View, factor: number, x: number, y: number): View {
  const scale = Math.min(limits.most, Math.max(limits.least, view.scale * factor))
  const real = scale / view.scale
  return { scale, x: x - (x - view.x) * real, y: y - (y - view.y) * real }
}

function fromMiddle(frame: Element, clientX: number, clientY: number) {
  const box = frame.getBoundingClientRect()
  return { x: clientX - box.left - box.width / 2, y: clientY - box.top - box.height / 2 }
}

/** A picture that can be looked at closely: two fingers, the wheel, a double tap or the keys + and − bring it nearer. */
export function AppZoomView({ children, label }: { children: ReactNode; label: string }) {
  const [view, setView] = useState(still)
  const frame = useRef<HTMLDivElement>(null)
  const fingers = useRef(new Map<number, { x: number; y: number }>())

  useEffect(() => {
    const element = frame.current
    if (!element) return
    const wheel = (event: WheelEvent) => {
      event.preventDefault()
      const { x, y } = fromMiddle(element, event.clientX, event.clientY)
      setView(now => zoomed(now, Math.exp(-event.deltaY / 400), x, y))
    }
    // Listened to by hand, because only then may it keep the page from scrolling.
    element.addEventListener('wheel', wheel, { passive: false })
    return () => element.removeEventListener('wheel', wheel)
  }, [])

  const move = (event: PointerEvent) => {
    const before = fingers.current.get(event.pointerId)
    if (!before) return
    const now = { x: event.clientX, y: event.clientY }
    const other = [...fingers.current].find(([id]) => id !== event.pointerId)?.[1]
    fingers.current.set(event.pointerId, now)
    if (!other) {
      setView(view => ({ ...view, x: view.x + now.x - before.x, y: view.y + now.y - before.y }))
      return
    }
    const apart = (point: typeof now) => Math.hypot(point.x - other.x, point.y - other.y) || 1
    const { x, y } = fromMiddle(event.currentTarget as Element, (now.x + other.x) / 2, (now.y + other.y) / 2)
    setView(view => zoomed(view, apart(now) / apart(before), x, y))
  }
  const lift = (event: PointerEvent) => fingers.current.delete(event.pointerId)

  return (
    <section
      ref={frame}
      aria-label={label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the zoom keys need the focus
      tabIndex={0}
      className="grid size-full touch-none place-items-center overflow-hidden"
      onPointerDown={event => {
        event.currentTarget.setPointerCapture(event.pointerId)
        fingers.current.set(event.pointerId, { x: event.clientX, y: event.clientY })
      }}
      onPointerMove={move}
      onPointerUp={lift}
      onPointerCancel={lift}
      onDoubleClick={event => {
        const { x, y } = fromMiddle(event.currentTarget, event.clientX, event.clientY)
        setView(now => (now.scale === 1 ? zoomed(now, 2.5, x, y) : still))
      }}
      onKeyDown={event => {
        if (event.key === '+' || event.key === '=') setView(now => zoomed(now, 1.3, 0, 0))
        if (event.key === '-') setView(now => zoomed(now, 1 / 1.3, 0, 0))
        if (event.key === '0') setView(still)
      }}
    >
      <div
        className="grid max-h-full max-w-full place-items-center select-none"
        style={{ transform: `translate(${view.x}px, ${view.y}px) scale(${view.scale})` }}
      >
        {children}
      </div>
    </section>
  )
}

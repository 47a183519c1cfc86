import { type PointerEvent, type RefObject, useRef } from 'react'

const enough = 110

/** Lets a sheet follow the finger down; pulled far enough, it closes. The result belongs on the sheet's upper edge. */
export function usePullDown(sheet: RefObject<HTMLElement | null>, onDismiss: () => void) {
  const from = useRef<number | null>(null)
  const pulled = (event: PointerEvent) => (from.current === null ? 0 : Math.max(0, event.clientY - from.current))
  const move = (distance: number) => {
    if (sheet.current) sheet.current.style.translate = distance ? `0 ${distance}px` : ''
  }
  const release = () => {
    from.current = null
    move(0)
  }
  return {
    onPointerDown(event: PointerEvent) {
      if (event.pointerType === 'touch') from.current = event.clientY
    },
    onPointerMove: (event: PointerEvent) => move(pulled(event)),
    onPointerUp(event: PointerEvent) {
      const farEnough = pulled(event) >= enough
      // Back in its place either way: a form with unsaved changes stays open.
      release()
      if (farEnough) onDismiss()
    },
    onPointerCancel: release,
  }
}

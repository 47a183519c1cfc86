import { useState } from 'react'

/**
 * Around a field's change handler: the field goes back to what the page holds when the page does not take the change
 * over, as a switch must whose request failed, or digits where letters were typed.
 */
export function useHeld() {
  const [, redraw] = useState(0)
  return <Event>(change: (event: Event) => void) =>
    (event: Event) => {
      change(event)
      redraw(count => count + 1)
    }
}

/** As a field's `ref`: it has the focus from the start, also on a page that opens later than the app. */
export const focusNow = (field: HTMLElement | null) => field?.focus()

import { useState } from 'react'

/**
 * Wraps a field's change handler so that the field is drawn again after every change. Preact leaves what was typed or
 * ticked in the DOM when the page's state stays the same: a switch whose request failed, letters in a field of digits.
 */
export function useControlled() {
  const [, redraw] = useState(0)
  return <Event>(change: (event: Event) => void) =>
    (event: Event) => {
      change(event)
      redraw(count => count + 1)
    }
}

/** As a field's `ref`: it has the focus from the start, also on a page that opens later than the app. */
export const focusNow = (field: HTMLElement | null) => field?.focus()

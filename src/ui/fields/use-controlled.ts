import { type SyntheticEvent, useRef, useState } from 'react'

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

/**
 * A phone's keyboard builds a word in the field, and writes it twice if the field changes under it. So `shown` is what
 * stands there until the word is finished, whatever becomes of it in the page. `follow` is told of every change, and of
 * `onCompositionEnd`; it answers whether the word is finished.
 */
export function useUnfinishedWord(value: string) {
  const unfinished = useRef<string | undefined>(undefined)
  return {
    shown: unfinished.current ?? value,
    follow({ currentTarget, nativeEvent }: SyntheticEvent<HTMLInputElement | HTMLTextAreaElement>) {
      const { isComposing } = nativeEvent as InputEvent
      unfinished.current = isComposing ? currentTarget.value : undefined
      return !isComposing
    },
  }
}

/** As a field's `ref`: it has the focus from the start, also on a page that opens later than the app. */
export const focusNow = (field: HTMLElement | null) => field?.focus()

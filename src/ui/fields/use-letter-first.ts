import { useLayoutEffect, useRef, useState } from 'react'
import { afterPaint } from '@/ui/after-paint'

/**
 * For a field whose text makes the page draw a list anew, which takes a cheap phone longer than a letter may wait: the
 * field shows what was typed, and `onChange` hears of it once that is painted. Letters that come faster are told as one.
 */
export function useLetterFirst(value: string, onChange: (text: string) => void) {
  const [untold, setUntold] = useState<string | null>(null)
  const latest = useRef(onChange)
  latest.current = onChange

  function tell(text: string) {
    setUntold(null)
    latest.current(text)
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: `tell` reads nothing that changes
  useLayoutEffect(() => (untold === null ? undefined : afterPaint(() => tell(untold))), [untold])

  /** For when the field is left: what the person does next must come after the last letter, not before it. */
  const flush = () => untold !== null && tell(untold)

  return { text: untold ?? value, type: setUntold, tell, flush }
}

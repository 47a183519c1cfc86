import { useRef } from 'react'

/**
 * For a control with several fields in one value. A phone that fills them all in at once tells of each before the first one
 * is drawn, so each change is laid over the one before.
 */
export function useParts<Value extends object>(value: Value, onChange: (value: Value) => void) {
  const latest = useRef(value)
  latest.current = value
  return (changes: Partial<Value>) => {
    latest.current = { ...latest.current, ...changes }
    onChange(latest.current)
  }
}

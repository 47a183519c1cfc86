import { useRef } from 'react'

/**
 * For a control with several fields in one value. A phone that fills them all in at once tells of each before the first one
 * is drawn, so each step begins with what the one before has made.
 *
 *     const change = useLatestValue(value, onChange)
 *     change(now => ({ ...now, iban }))
 */
export function useLatestValue<Value>(value: Value, onChange: (value: Value) => void) {
  const latest = useRef(value)
  latest.current = value
  return (step: (now: Value) => Value) => {
    latest.current = step(latest.current)
    onChange(latest.current)
  }
}

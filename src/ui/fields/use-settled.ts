import { useEffect, useState } from 'react'

/** The value once it has rested for so many milliseconds: what was typed, when the typing pauses. */
export function useSettled<Value>(value: Value, rest: number) {
  const [settled, setSettled] = useState(value)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), rest)
    return () => clearTimeout(timer)
  }, [value, rest])
  return settled
}

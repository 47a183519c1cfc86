import { useEffect, useRef } from 'react'

/** Whether the page is still shown: what ends later must not lead the person away from where they went. */
export function useHere() {
  const here = useRef(false)
  useEffect(() => {
    here.current = true
    return () => {
      here.current = false
    }
  }, [])
  return here
}

import { useRef, useState } from 'react'
import { useLocationProperty } from 'wouter/use-browser-location'
import { currentEntry } from '@/core/routes/go'

/** Another address of the same page is another visit. On the way to another page the list stays in sight, as it was. */
export function useVisit() {
  const [path] = useState(() => location.pathname)
  const visit = useRef('')
  return useLocationProperty(() => {
    if (location.pathname === path) visit.current = currentEntry().name
    return visit.current
  })
}

import { useEffect } from 'react'
import { go } from '@/core/routes/go'

/** An old door: whoever comes this way signs in. */
export function EntryPage() {
  useEffect(() => go('/login', { replace: true }), [])
  return null
}

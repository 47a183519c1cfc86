import { useEffect } from 'react'
import { go } from '@/core/routes/go'

/** An address of earlier releases, which leads to the sign-in. */
export function EntryPage() {
  useEffect(() => go('/login', { replace: true }), [])
  return null
}

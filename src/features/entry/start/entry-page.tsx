import { useEffect } from 'react'
import { go } from '@/core/routes/go'

/** Leads to the sign-in. */
export function EntryPage() {
  useEffect(() => go('/login', { replace: true }), [])
  return null
}

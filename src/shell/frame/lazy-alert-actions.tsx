import { Suspense } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import { lazyPart } from '@/ui/lazy'

const Actions = lazyPart(async () => (await import('./app-alert-actions')).AppAlertActions)

/** A guest has no bell and fetches none; for everybody else its place is kept until it has come. */
export function LazyAlertActions() {
  if (!useAuth(auth => Boolean(auth.user))) return null
  return (
    <Suspense fallback={<span className="size-12 shrink-0" />}>
      <Actions />
    </Suspense>
  )
}

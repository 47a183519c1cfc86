import { Suspense } from 'react'
import { useAuth } from '@/data/auth/auth-controller'
import { lazyPart } from '@/ui/lazy'
import type { Area } from './use-area'

const Actions = lazyPart(async () => (await import('./app-alert-actions')).AppAlertActions)

/** A guest has no bell and fetches none; for everybody else its place is kept until it has come. */
export function LazyAlertActions({ items }: Pick<Area, 'items'>) {
  if (!useAuth(auth => Boolean(auth.user))) return null
  // Whoever has conversations finds them in the menu too.
  const width = items.some(({ id }) => id.includes('chat')) ? 'w-24' : 'w-12'
  return (
    <Suspense fallback={<span className={`${width} shrink-0`} />}>
      <Actions />
    </Suspense>
  )
}

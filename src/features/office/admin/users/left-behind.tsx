import { Suspense } from 'react'
import type { AdminUser } from '@/data/admin/users/admin-user'
import { lazyPart } from '@/ui/lazy'

const Dependents = lazyPart(async () => (await import('./dependents')).Dependents)

export interface LeftBehindProps {
  user: AdminUser
  /** A store that loses its only owner also loses its staff. */
  isDeleted?: boolean
}

/** What hangs on an account, for whoever is about to block or delete it, or to give it another role. */
export const LeftBehind = (props: LeftBehindProps) => (
  <Suspense fallback={null}>
    <Dependents {...props} />
  </Suspense>
)

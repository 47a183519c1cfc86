import { Suspense } from 'react'
import type { AdminUser } from '@/data/admin/users/admin-user'
import { StillLooking } from '@/shell/page/dependents-notice'
import { lazyPart } from '@/ui/lazy'

const AccountDependents = lazyPart(async () => (await import('./account-dependents')).AccountDependents)

export interface LeftBehindProps {
  user: AdminUser
  /** A store that loses its only owner also loses its staff. */
  isDeleted?: boolean
}

/** What hangs on an account, for whoever is about to block or delete it, or to give it another role. */
export const LeftBehind = (props: LeftBehindProps) => (
  <Suspense fallback={<StillLooking for="المرتبطين بالحساب" />}>
    <AccountDependents {...props} />
  </Suspense>
)

/*
 * Explains why a console page is closed to this person and offers the way on. The plan's status
 * and the sign-in state are read together: an owner of a store or workshop gets a link to the
 * subscription page, others are told to ask the owner. One case draws nothing: an owner who still
 * lacks a first branch is sent from the branches pages to create it. The wording comes from
 * `reasonFor`, which looks only at the status, so who is asking is decided in the component.
 */
import { useEffect } from 'react'
import { go } from '@/core/routes/go'
import { useAuth } from '@/data/auth/auth-controller'
import type { MerchantSubscriptionStatus } from '@/data/subscriptions/merchant-subscription-status'
import type { AppNavigationArea } from '@/shell/navigation/navigation-config'
import { AppEmptyState } from '@/ui/feedback/states'
import LockClockIcon from '~icons/material-symbols/lock-clock-outline-rounded'
import LockIcon from '~icons/material-symbols/lock-outline'

interface LockedFeatureProps {
  /**
   * Must be loaded already; `DashboardShell` shows a skeleton or an error until it is.
   */
  status: MerchantSubscriptionStatus
  area: AppNavigationArea
  path: string
}

/** In place of a page that the plan does not hold: why, and the way to a plan that does. */
export function LockedFeature({ status, area, path }: LockedFeatureProps) {
  const isOwner = useAuth(state => state.isMerchantOwner || state.isWorkshopOwner)
  // All three must hold. Staff without ownership see the locked page even when the first branch is
  // still to be made, and so does an owner on a page outside /merchant/branches.
  const needsFirstBranch = isOwner && status.needsFirstBranch && path.startsWith('/merchant/branches')
  // Leaving is a side effect, so it waits until the render is committed. The flag is the only
  // dependency, so redraws with the same value do not navigate again.
  useEffect(() => {
    if (needsFirstBranch) go('/provider-onboarding/branch', { replace: true })
  }, [needsFirstBranch])
  // Keeps the lock from flashing up before the redirect. It has to stay below the hooks, which
  // must run in the same order on each render.
  if (needsFirstBranch) return null
  const { title, message, action } = reasonFor(status)
  // Every area other than the workshop gets the store owner's wording.
  const owner = area === 'workshop' ? 'مالك الورشة' : 'مالك المتجر'
  return (
    <AppEmptyState
      icon={status.subscription?.isPending ? LockClockIcon : LockIcon}
      title={title}
      message={isOwner ? message : `تواصل مع ${owner} لفتح هذه الصفحة.`}
      actionLabel={action}
      actionHref={isOwner ? '/provider-onboarding/subscription' : undefined}
    />
  )
}

/**
 * The order of the cases matters. A pending upgrade counts as "under review" only while no usable
 * subscription is active; with an active one it falls through to the last case, which changes its
 * message and button for it.
 */
function reasonFor({ hasActiveUsableSubscription, subscription, pendingUpgrade }: MerchantSubscriptionStatus) {
  if (subscription?.isPending || (pendingUpgrade && !hasActiveUsableSubscription)) {
    return {
      title: 'اشتراكك قيد المراجعة',
      message: 'ستفتح هذه الصفحة تلقائيًا بعد موافقة الإدارة.',
      action: 'عرض الاشتراك',
    }
  }
  // Reached only when nothing is pending, so the advice to choose or renew a plan does not go to
  // somebody who already waits for approval.
  if (!hasActiveUsableSubscription) {
    return {
      title: 'لا يوجد اشتراك فعال',
      message: 'اختر باقة أو جدّد اشتراكك لفتح هذه الصفحة.',
      action: 'اختيار أو تجديد الباقة',
    }
  }
  return {
    title: 'هذه الميزة ليست ضمن باقتك',
    message: pendingUpgrade ? 'طلب الترقية قيد المراجعة.' : 'باقة أعلى تفتح هذه الصفحة.',
    action: pendingUpgrade ? 'عرض طلب الترقية' : 'ترقية الباقة',
  }
}

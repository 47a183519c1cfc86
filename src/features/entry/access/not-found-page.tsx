/*
 * Tells that an address leads nowhere and offers the way home. The route is worked out at the
 * press, so it follows the auth state of that moment, and replacing keeps the dead address out of
 * the history.
 */
import { go } from '@/core/routes/go'
import { authController } from '@/data/auth/auth-controller'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { AppRouteResolver } from '@/shell/navigation/route-resolver'
import { AppEmptyState } from '@/ui/feedback/states'
import ExploreOffIcon from '~icons/material-symbols/explore-off-outline-rounded'

export function NotFoundPage() {
  return (
    <AppScaffold title="الصفحة غير موجودة">
      <AppEmptyState
        icon={ExploreOffIcon}
        title="لم نجد هذه الصفحة"
        message="قد يكون الرابط قديمًا أو غير مكتمل."
        actionLabel="العودة إلى الرئيسية"
        onAction={() => go(AppRouteResolver.resolvePostAuthRoute(authController.state), { replace: true })}
      />
    </AppScaffold>
  )
}

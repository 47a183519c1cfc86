import { useEffect } from 'react'
import { go } from '@/core/routes/go'
import { tr } from '@/core/texts/texts'
import { useAuth } from '@/data/auth/auth-controller'
import { AppScaffold } from '@/shell/frame/app-scaffold'
import { AppRouteResolver } from '@/shell/navigation/route-resolver'
import { AppEmptyState, AppLoadingState } from '@/ui/feedback/states'
import LockIcon from '~icons/material-symbols/lock-outline'
import '@/core/texts/account-texts'

/** Leads a person who came to a closed door on to their own place; says so when there is none they may enter. */
export function UnauthorizedPage() {
  const target = useAuth(state => {
    if (state.status !== 'authenticated') return '/marketplace'
    const landing = AppRouteResolver.landingRouteFor(state)
    const leadsOn = landing !== location.pathname && AppRouteResolver.isRouteAllowedForAuth(state, landing)
    return leadsOn && landing !== '/unauthorized' ? landing : null
  })
  useEffect(() => {
    if (target) go(target, { replace: true })
  }, [target])

  if (target) {
    return (
      <AppScaffold title="جاري التوجيه" bottomNavigation={false}>
        <AppLoadingState />
      </AppScaffold>
    )
  }
  return (
    <AppScaffold title={tr('auth.forbidden.title')} bottomNavigation={false}>
      <AppEmptyState
        icon={LockIcon}
        title={tr('auth.forbidden.title')}
        message={tr('auth.forbidden.message')}
        actionLabel={tr('auth.forbidden.back_home')}
        actionHref="/marketplace"
      />
    </AppScaffold>
  )
}

/*
 * Handles arrivals at a page the person may not enter. An ended workplace is explained first;
 * otherwise `ClosedDoor` redirects to a route that is open to them, and shows the refusal when it
 * finds none.
 */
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
  const workplace = useAuth(state => state.endedWorkplace)
  return workplace ? <EndedWorkplace name={workplace.displayName} /> : <ClosedDoor />
}

/** Somebody was suspended or removed from a team while they worked. */
function EndedWorkplace({ name }: { name: string }) {
  // When the landing route is this very page, the button would lead in a circle, so the
  // marketplace takes its place.
  const landing = useAuth(AppRouteResolver.landingRouteFor)
  return (
    <AppScaffold title="انتهى وصولك" bottomNavigation={false}>
      <AppEmptyState
        icon={LockIcon}
        title={`انتهى وصولك إلى ${name || 'مكان عملك'}`}
        message="أُوقفت عضويتك في فريق العمل أو أُزيلت. إن كان ذلك خطأ فتواصل مع إدارته. حسابك الشخصي يعمل كما كان."
        actionLabel="المتابعة بحسابي الشخصي"
        actionHref={landing === '/unauthorized' ? '/marketplace' : landing}
      />
    </AppScaffold>
  )
}

function ClosedDoor() {
  // Gives a path or null. Anyone not authenticated goes to the marketplace; a signed-in person
  // goes to their landing route if it is allowed, is not the current path and is not
  // '/unauthorized', which would loop.
  const target = useAuth(state => {
    if (state.status !== 'authenticated') return '/marketplace'
    const landing = AppRouteResolver.landingRouteFor(state)
    const leadsOn = landing !== location.pathname && AppRouteResolver.isRouteAllowedForAuth(state, landing)
    return leadsOn && landing !== '/unauthorized' ? landing : null
  })
  // Navigation is a side effect, so it waits until after the render; the loading state below fills
  // the gap. Replacing keeps the back button from returning here and being redirected again.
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

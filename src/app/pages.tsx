import { Suspense, useDeferredValue, useEffect, useLayoutEffect, useState } from 'react'
import { usePathname, useSearch } from 'wouter/use-browser-location'
import { go } from '@/core/routes/go'
import { authController } from '@/data/auth/auth-controller'
import type { AuthState } from '@/data/auth/auth-state'
import { SplashScreen } from '@/features/start/splash-page'
import { followRedirects, mayOpen } from '@/shell/navigation/redirect'
import { matchRoute } from '@/shell/navigation/routes'
import { LoadingLine } from '@/ui/feedback/loading-line'
import { PageErrors } from './page-errors'
import { drawPage, NotFoundPage, UnauthorizedPage } from './page-table'
import { restoreScroll } from './scroll-memory'

/** Shows the page of the current address, once it is clear that the person may see it. */
export function Pages() {
  const address = usePathname() + useSearch()
  const auth = useSettledAuth(address)
  const target = followRedirects(auth, address)
  const moved = target !== null && target !== address

  // Before anything is painted, so that a page nobody may see is never on screen.
  useLayoutEffect(() => {
    if (moved) go(target, { replace: true })
  }, [moved, target])

  // The old page stays until the file of the new one has come.
  const shown = useDeferredValue(address)
  if (moved) return null
  return (
    <>
      {shown !== address && <LoadingLine />}
      <PageErrors key={shown.split('?')[0]}>
        <Suspense fallback={<SplashScreen />}>
          <Page address={target === null ? null : shown} auth={auth} />
        </Suspense>
      </PageErrors>
    </>
  )
}

function Page({ address, auth }: { address: string | null; auth: AuthState }) {
  const [path = '', query = ''] = address?.split('?') ?? []
  const match = address === null ? null : matchRoute(path)
  useEffect(() => {
    if (path) restoreScroll()
  }, [path])
  useEffect(() => {
    const timer = setTimeout(() => import('./after-first-page').catch(() => {}), 1500)
    return () => clearTimeout(timer)
  }, [])
  if (!match || !('guard' in match.route)) return <NotFoundPage />
  if (!mayOpen(auth, path)) return <UnauthorizedPage />
  return drawPage(match.route.path)(match.params, new URLSearchParams(query))
}

/**
 * The sign-in state once it has settled, and one task late: a page that awaited a sign-in goes on first, and can still
 * lead the person where they were going, before the redirect finds that a signed-in person has no business on it.
 * Another address is always judged by the state of that moment.
 */
function useSettledAuth(address: string): AuthState {
  const [seen, setSeen] = useState({ address, auth: authController.state })
  const now = { address, auth: authController.state.status === 'loading' ? seen.auth : authController.state }
  const hasMoved = seen.address !== address
  if (hasMoved) setSeen(now)

  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>
    const settle = () => {
      clearTimeout(timer)
      timer = setTimeout(() => {
        const auth = authController.state
        if (auth.status !== 'loading') setSeen(({ address }) => ({ address, auth }))
      })
    }
    settle()
    const stop = authController.store.subscribe(settle)
    return () => {
      stop()
      clearTimeout(timer)
    }
  }, [])
  return (hasMoved ? now : seen).auth
}

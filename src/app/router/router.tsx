import { type ReactElement, Suspense, useEffect, useLayoutEffect, useReducer, useRef, useState } from 'react'
import { usePathname, useSearch } from 'wouter/use-browser-location'
import { checkedAddress } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { shownPage } from '@/core/routes/watch-page'
import { authController } from '@/data/auth/auth-controller'
import type { AuthState } from '@/data/auth/auth-state'
import '@/data/auth/interruption'
import { SplashScreen } from '@/features/entry/start/splash-page'
import { followRedirects, mayOpen } from '@/shell/navigation/redirect'
import { matchRoute } from '@/shell/navigation/routes'
import { LoadingLine } from '@/ui/feedback/loading-line'
import { keepTrying, pendingLoadOf } from '@/ui/lazy'
import { useVisit } from '@/ui/lists/use-visit'
import { rememberForNextStart } from '../next-start'
import { findPage } from './find-page'
import { focusHeading } from './focus-heading'
import { PageErrors } from './page-errors'
import { pauseScrollMemory, restoreScroll } from './scroll-memory'

/** A tapped notification started the app, and the code that opens its page is waited for. */
const startedByTap = location.search === '?tapped'

/** Shows the page of the current address, once it is clear that the person may see it. */
export function Router() {
  const address = usePathname() + useSearch()
  const auth = useDelayedAuth(address)
  // Until a sign-out is done, the last page stays and nobody is led anywhere.
  const target = authController.isLeaving ? address : followRedirects(auth, address)
  const moved = target !== null && target !== address

  // Before anything is painted, so that a page nobody may see is never on screen.
  useLayoutEffect(() => {
    if (moved) go(checkedAddress(target) ?? '/splash', { replace: true })
  }, [moved, target])

  useEffect(() => rememberForNextStart(auth.status), [auth.status])

  const person = auth.user?.id
  const shown = useRef<{ address: string; person?: string; page: ReactElement }>(null)
  const page = moved || authController.isLeaving ? null : pageAt(target === null ? null : address, auth)
  // The last page stays until the file of the new one has come, unless it is another person's.
  const loading = page && pendingLoadOf(page)
  const keepsLastPage = !page || (loading && shown.current?.person === person)
  if (!keepsLastPage || !shown.current) shown.current = page && { address, person, page }

  const [, redraw] = useReducer((count: number) => count + 1, 0)
  useEffect(() => {
    loading?.then(redraw)
  }, [loading])

  const isWaiting = shown.current !== null && shown.current.address !== address
  useLayoutEffect(() => pauseScrollMemory(isWaiting), [isWaiting])

  if (!shown.current) return null
  const [path = ''] = shown.current.address.split('?')
  shownPage.path = path
  return (
    <>
      {isWaiting && <LoadingLine />}
      <PageErrors key={path} fetchAgain={() => pageReady(address)}>
        <Suspense fallback={<SplashScreen />}>
          <ShownPage>{shown.current.page}</ShownPage>
        </Suspense>
      </PageErrors>
    </>
  )
}

/** Resolves when the files of the page at an address have loaded. */
export const pageReady = (address: string) => pendingLoadOf(pageAt(address, authController.state))

function pageAt(address: string | null, auth: AuthState) {
  const [path = '', query = ''] = address?.split('?') ?? []
  const match = address === null ? null : matchRoute(path)
  const route = match && 'guard' in match.route ? match.route : null
  const Page = findPage(route && (mayOpen(auth, path) ? route.path : '/unauthorized'))
  return <Page params={match?.params ?? {}} query={new URLSearchParams(query)} />
}

/** Mounted anew for each path, once its page is on screen. */
function ShownPage({ children }: { children: ReactElement }) {
  // An inbox and its open conversation are one page, and each has its own place.
  const visit = useVisit()
  // Before anything is painted, and before a late scroll event of the page before would count as this one's.
  // biome-ignore lint/correctness/useExhaustiveDependencies: at each visit
  useLayoutEffect(restoreScroll, [visit])
  useEffect(focusHeading, [])
  useEffect(() => {
    const load = () => keepTrying(() => import('../after-first-page')).catch(() => {})
    const timer = setTimeout(load, startedByTap ? 0 : 1500)
    return () => clearTimeout(timer)
  }, [])
  return children
}

/**
 * The sign-in state once it has settled, and one task late: a page that awaited a sign-in goes on first, and can still
 * lead the person where they were going, before the redirect finds that a signed-in person has no business on it.
 * Another address is always judged by the state of that moment.
 */
function useDelayedAuth(address: string): AuthState {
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
        if (auth.status !== 'loading') setSeen(seen => (seen.auth === auth ? seen : { ...seen, auth }))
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

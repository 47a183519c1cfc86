import { useEffect, useLayoutEffect } from 'react'
import type { Address } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { localStorageService } from '@/core/storage/local-storage-service'
import { authController } from '@/data/auth/auth-controller'
import { firstPage } from './first-page'

let restoring: Promise<Address> | undefined

/** Opens the stored session and finds the page that the app opens with. Never fails: in doubt it is the sign-in. */
export function restoreSession(requested: Address): Promise<Address> {
  restoring ??= Promise.all([
    authController.initializeSession().catch(() => false),
    localStorageService.getProviderRegistrationDraft().catch(() => null),
  ])
    .then(([, draft]) => firstPage(authController.state, draft, requested))
    .finally(() => {
      restoring = undefined
    })
  return restoring
}

/** The splash itself stands in index.html, so that it is there before this file is. This keeps it in sight. */
export function SplashScreen() {
  useLayoutEffect(() => {
    mountedSplashScreens += 1
    showSplash()
    return () => {
      mountedSplashScreens -= 1
      // A task later: one splash screen is often replaced by another, and the page must not flash in between.
      setTimeout(showSplash)
    }
  }, [])
  return null
}

let mountedSplashScreens = 0
/** Shows the splash of index.html while at least one `SplashScreen` is mounted, and hides it otherwise. */
export function showSplash() {
  const splash = document.getElementById('splash')
  if (splash) splash.hidden = mountedSplashScreens === 0
}

export function SplashPage() {
  useEffect(() => {
    let shown = true
    restoreSession('/splash').then(page => shown && go(page, { replace: true }))
    return () => {
      shown = false
    }
  }, [])
  return <SplashScreen />
}

import { useEffect, useLayoutEffect } from 'react'
import { go } from '@/core/routes/go'
import { localStorageService } from '@/core/storage/local-storage-service'
import { authController } from '@/data/auth/auth-controller'
import { firstPage } from './first-page'

let restoring: Promise<string> | undefined

/** Opens the stored session and finds the page that the app opens with. Never fails: in doubt it is the sign-in. */
export function restoreSession(requested: string): Promise<string> {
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
    holders += 1
    showSplash()
    return () => {
      holders -= 1
      // One who waits often hands over to another; in between nothing must show through.
      setTimeout(showSplash)
    }
  }, [])
  return null
}

let holders = 0
/** In sight as long as somebody holds it. */
export function showSplash() {
  const splash = document.getElementById('splash')
  if (splash) splash.hidden = holders === 0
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

import { Suspense, useLayoutEffect, useSyncExternalStore } from 'react'
import { subscribeTexts, textsVersion } from '@/core/texts/texts'
import { showSplash } from '@/features/entry/start/splash-page'
import { useQuestions } from '@/ui/dialogs/ask'
import { SnackHost } from '@/ui/feedback/snack'
import { lazyPart } from '@/ui/lazy'
import { Router } from './router/router'

const Dialogs = lazyPart(async () => (await import('./dialogs')).Dialogs)

/** The root view: the current page, with dialogs and snack bars above it. Redraws when the texts change. */
export function BrintovaApp() {
  useSyncExternalStore(subscribeTexts, textsVersion)
  const asking = useQuestions(({ open, covers }) => open.length + covers.length > 0)
  useLayoutEffect(showSplash, [])

  return (
    <>
      <Router />
      {asking && (
        <Suspense>
          <Dialogs />
        </Suspense>
      )}
      <SnackHost />
    </>
  )
}

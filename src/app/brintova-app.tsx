import { Suspense, useLayoutEffect, useSyncExternalStore } from 'react'
import { subscribeTexts, textsVersion } from '@/core/texts/texts'
import { showSplash } from '@/features/entry/start/splash-page'
import { useQuestions } from '@/ui/dialogs/ask'
import { SnackHost } from '@/ui/feedback/snack'
import { laterPart } from '@/ui/later-page'
import { Pages } from './pages'

const Dialogs = laterPart(async () => (await import('./dialogs')).Dialogs)

/** What every page stands in: its texts, and the messages and questions above it. */
export function BrintovaApp() {
  useSyncExternalStore(subscribeTexts, textsVersion)
  const asking = useQuestions(state => state.open.length > 0)
  useLayoutEffect(showSplash, [])

  return (
    <>
      <Pages />
      {asking && (
        <Suspense>
          <Dialogs />
        </Suspense>
      )}
      <SnackHost />
    </>
  )
}

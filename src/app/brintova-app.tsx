import { lazy, Suspense, useEffect, useState, useSyncExternalStore } from 'react'
import { go } from '@/core/routes/go'
import { subscribeTexts, textsVersion } from '@/core/texts/texts'
import { restoreSession, SplashScreen } from '@/features/start/splash-page'
import { useQuestions } from '@/ui/dialogs/ask'
import { SnackHost } from '@/ui/feedback/snack'
import { Pages } from './pages'

const Dialogs = lazy(async () => ({ default: (await import('./dialogs')).Dialogs }))

/** What every page stands in: its data, its texts, the messages and questions above it. */
export function BrintovaApp() {
  useSyncExternalStore(subscribeTexts, textsVersion)
  const [started, setStarted] = useState(false)
  const asking = useQuestions(state => state.open.length > 0)

  useEffect(() => {
    const { pathname, search, hash } = location
    const requested = pathname + search + hash
    restoreSession(requested).then(page => {
      if (page !== requested) go(page, { replace: true })
      setStarted(true)
    })
  }, [])

  return (
    <>
      {started ? <Pages /> : <SplashScreen />}
      {asking && (
        <Suspense>
          <Dialogs />
        </Suspense>
      )}
      <SnackHost />
    </>
  )
}

import { createRoot } from 'preact/compat/client'
import { BrintovaApp } from '@/app/brintova-app'
import { loadCachedFonts } from '@/app/fonts'
import { hasBeenHere } from '@/app/next-start'
import { pageReady } from '@/app/router/router'
import { startScrollMemory } from '@/app/router/scroll-memory'
import { AppConfig } from '@/core/config'
import { checkedAddress } from '@/core/routes/address'
import { go } from '@/core/routes/go'
import { appThemeMode } from '@/core/theme/theme-mode'
import { startTabMemory } from '@/data/auth/tab-memory'
import { restoreSession } from '@/features/entry/start/splash-page'
import '@/ui/styles.css'

AppConfig.validateRuntimeConfiguration()
startTabMemory()
startScrollMemory()
const fonts = loadCachedFonts()

// The splash of index.html stays until the session is restored and the first page's files have loaded.
const requested = checkedAddress(location.pathname + location.search + location.hash) ?? '/splash'
restoreSession(requested).then(async page => {
  if (page !== requested) go(page, { replace: true })
  await Promise.all([pageReady(page), fonts])
  // Ends this task, so that loading and the first render do not block input as one long one.
  await new Promise(resolve => setTimeout(resolve))
  const root = document.getElementById('app')
  if (root) createRoot(root).render(<BrintovaApp />)
  // Not before: until the splash has gone, the phone's bar keeps the splash's colour.
  void appThemeMode.start()
})

// A returning visitor will need this chunk, so it is evaluated while the stored session is being read.
if (hasBeenHere()) import('@/app/page-providers').catch(() => {})

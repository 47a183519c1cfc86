import { createRoot } from 'react-dom/client'
import { BrintovaApp } from '@/app/brintova-app'
import { hasBeenHere } from '@/app/next-start'
import { pageReady } from '@/app/pages'
import { startScrollMemory } from '@/app/scroll-memory'
import { AppConfig } from '@/core/config'
import { go } from '@/core/routes/go'
import { appThemeMode } from '@/core/theme/theme-mode'
import { restoreSession } from '@/features/entry/start/splash-page'
import '@/ui/start.css'

AppConfig.validateRuntimeConfiguration()
startScrollMemory()

// The splash of index.html stands until it is known who is here, and so which page comes first, and that page has come.
const requested = location.pathname + location.search + location.hash
restoreSession(requested).then(async page => {
  if (page !== requested) go(page, { replace: true })
  await pageReady(page)
  // A pause, in which the phone can answer a finger.
  await new Promise(resolve => setTimeout(resolve))
  const root = document.getElementById('app')
  if (root) createRoot(root).render(<BrintovaApp />)
  // Not before: until the splash has gone, the phone's bar keeps the splash's colour.
  void appThemeMode.start()
})

// Whoever has been here before will need these files; they start up while the stores are being read.
if (hasBeenHere()) import('@/app/page-setting').catch(() => {})

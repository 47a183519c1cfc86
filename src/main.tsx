import { createRoot } from 'react-dom/client'
import { BrintovaApp } from '@/app/brintova-app'
import { startScrollMemory } from '@/app/scroll-memory'
import { AppConfig } from '@/core/config'
import { appThemeMode } from '@/core/theme/theme-mode'
import '@/ui/start.css'

AppConfig.validateRuntimeConfiguration()
startScrollMemory()
void appThemeMode.start()

const root = document.getElementById('app')
if (root) createRoot(root).render(<BrintovaApp />)

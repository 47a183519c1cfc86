import { createStore } from 'zustand/vanilla'
import { localStorageService } from '@/core/storage/local-storage-service'
import { startStorage } from '@/platform/browser-storage'

export type ThemeMode = 'system' | 'light' | 'dark'

const darkSystem = globalThis.matchMedia?.('(prefers-color-scheme: dark)')
const modeOf = (text: string): ThemeMode => {
  const mode = text.trim().toLowerCase()
  return mode === 'light' || mode === 'dark' ? mode : 'system'
}

/** Light, dark, or as the phone has it. Follows the phone while the app is open. */
export class AppThemeModeController {
  readonly store = createStore<ThemeMode>(() => 'system')

  async start() {
    darkSystem?.addEventListener('change', () => this.apply())
    this.store.subscribe(() => this.apply())
    this.store.setState(modeOf(await localStorageService.getAppThemeMode()), true)
    this.apply()
  }

  async setMode(text: string) {
    const mode = modeOf(text)
    this.store.setState(mode, true)
    await localStorageService.setAppThemeMode(mode)
  }

  private apply() {
    const mode = this.store.getState()
    const theme = mode === 'system' ? (darkSystem?.matches ? 'dark' : 'light') : mode
    const root = document.documentElement
    root.dataset.theme = theme
    const page = getComputedStyle(root).getPropertyValue('--page')
    document.querySelector('meta[name="theme-color"]')?.setAttribute('content', page)
    // The page's first lines read this copy before anything is painted.
    startStorage.set('brintova.theme', mode === 'system' ? '' : mode)
  }
}

export const appThemeMode = new AppThemeModeController()

/// <reference types="vite/client" />

interface ImportMetaEnv {
  readonly API_BASE_URL?: string
  readonly API_BASE_URL_PRODUCTION?: string
  readonly API_BASE_URL_STAGING?: string
  readonly API_BASE_URL_DEVELOPMENT?: string
  readonly APP_ENV?: string
  readonly REALTIME_PATH?: string
  readonly MAP_TILE_URL?: string
  readonly MAP_ATTRIBUTION?: string
}

/** Fired by the router when the page changes without a click on the browser's own buttons. */
interface WindowEventMap {
  pushState: Event
  replaceState: Event
}

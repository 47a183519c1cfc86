/// <reference types="vite/client" />

interface ImportMetaEnv {
  readonly API_BASE_URL?: string
  readonly API_BASE_URL_PRODUCTION?: string
  readonly API_BASE_URL_STAGING?: string
  readonly API_BASE_URL_DEVELOPMENT?: string
  readonly APP_ENV?: string
  readonly REALTIME_PATH?: string
  readonly PUSH_PROJECT_ID?: string
  readonly PUSH_API_KEY?: string
  readonly PUSH_SENDER_ID?: string
  readonly PUSH_APP_ID?: string
  readonly PUSH_VAPID_KEY?: string
  readonly MAP_TILE_URL?: string
  readonly MAP_ATTRIBUTION?: string
}

/** Fired by the router when the page changes without a click on the browser's own buttons. */
interface WindowEventMap {
  pushState: Event
  replaceState: Event
}

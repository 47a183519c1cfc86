export type AppEnv = 'production' | 'staging' | 'development'

/** Fixed when the app is built; vite.config.ts lets them through from the environment. */
export interface BuildSettings {
  API_BASE_URL?: string
  API_BASE_URL_PRODUCTION?: string
  API_BASE_URL_STAGING?: string
  API_BASE_URL_DEVELOPMENT?: string
  APP_ENV?: string
  /** Empty by default. A stock Socket.IO server wants "/socket.io/?EIO=4&transport=websocket". */
  REALTIME_PATH?: string
}

const productionUrl = 'https://api.brintova.example/api/v1'

/** A setting that is a path alone ("/") means the server that the app itself came from. */
export function readConfig(settings: BuildSettings, origin: string) {
  const setting = (name: keyof BuildSettings) => settings[name]?.trim() ?? ''
  const named = setting('APP_ENV').toLowerCase()
  const env: AppEnv = /^stag(e|ing)$/.test(named)
    ? 'staging'
    : /^dev(elopment)?$/.test(named)
      ? 'development'
      : 'production'
  const perEnv = { production: 'PRODUCTION', staging: 'STAGING', development: 'DEVELOPMENT' } as const
  const wanted =
    (settings.API_BASE_URL === undefined ? productionUrl : setting('API_BASE_URL')) ||
    setting(`API_BASE_URL_${perEnv[env]}`) ||
    productionUrl
  const baseUrl = normalizeBaseUrl(wanted.startsWith('/') ? origin + wanted : wanted)

  const url = parse(baseUrl)
  const host = url?.hostname.toLowerCase() ?? ''
  return {
    env,
    baseUrl,
    /** The address of the live channel: the server's origin, and `REALTIME_PATH` where that is set. */
    get realtimeWebSocketUrl() {
      const { protocol, host } = new URL(baseUrl)
      const path = setting('REALTIME_PATH').replace(/^(?=[^/])/, '/')
      return `${protocol === 'https:' ? 'wss' : 'ws'}://${host}${path}`
    },
    isNgrokEndpoint: host.includes('ngrok'),
    /** A production build must never talk to a local, tunnelled or unencrypted server. */
    validateRuntimeConfiguration() {
      if (env !== 'production') return
      const local = ['', 'localhost', '127.0.0.1', '10.0.2.2'].includes(host) || host.includes('ngrok')
      if (url?.protocol === 'https:' && !local && /^\/api\/v1\/?$/.test(url.pathname)) return
      throw new Error(`Production API must use a secure HTTPS /api/v1 endpoint. Current URL: ${baseUrl}`)
    },
  }
}

function parse(url: string) {
  try {
    return new URL(url)
  } catch {
    return null
  }
}

function normalizeBaseUrl(url: string) {
  const bare = url.replace(/\/+$/, '')
  return bare.endsWith('/api/v1') ? bare : `${bare}/api/v1`
}

export const AppConfig = readConfig(import.meta.env ?? {}, globalThis.location?.origin ?? 'http://localhost')

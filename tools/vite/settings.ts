import { readConfig } from '../../src/core/config'

/** The beginnings of the environment's names that are let into the app. */
export const settingPrefixes = ['API_BASE_URL', 'APP_ENV', 'MAP_', 'REALTIME_', 'PUSH_']

/** Why an app built with these settings could not work; nothing when it can. */
export function faultOfSettings(settings: Record<string, string>): string | null {
  // "/" means the app's own server, whose name is not known yet.
  const config = readConfig(settings, 'https://own-server.invalid')
  if (config.baseUrl === readConfig({}, '').baseUrl) {
    return 'API_BASE_URL is not set. Give the address of the server, as in: API_BASE_URL=https://api.example.com npm run build'
  }
  if (!/^https?:\/\//.test(config.baseUrl) || !URL.canParse(config.baseUrl)) {
    return `API_BASE_URL must be "/" or a whole address that begins with https://, and ${config.baseUrl} is neither.`
  }
  try {
    config.validateRuntimeConfiguration()
  } catch {
    return `In production API_BASE_URL must be a public https:// address with no path but /api/v1, and ${config.baseUrl} is not.`
  }
  if (settings.MAP_TILE_URL && !/^(https:\/\/|\/)/.test(settings.MAP_TILE_URL)) {
    return 'MAP_TILE_URL must begin with https://, or the browser will not show the map.'
  }
  return null
}

import { readConfig } from '../../src/core/config'

const neededForPush = ['PUSH_PROJECT_ID', 'PUSH_API_KEY', 'PUSH_SENDER_ID', 'PUSH_APP_ID']

/** What is let into the app from the environment: these names alone, since all of it can be read by everybody. */
export const settingNames = [
  'API_BASE_URL',
  'API_BASE_URL_PRODUCTION',
  'API_BASE_URL_STAGING',
  'API_BASE_URL_DEVELOPMENT',
  'APP_ENV',
  'MAP_TILE_URL',
  'MAP_ATTRIBUTION',
  'REALTIME_PATH',
  ...neededForPush,
  'PUSH_VAPID_KEY',
]

/** A name that begins so is meant for the app. Whatever else a machine has set is nobody's mistake. */
export const settingPrefixes = ['API_BASE_', 'APP_ENV', 'MAP_', 'REALTIME_', 'PUSH_']

/** Why an app built with these settings could not work as they want it; nothing when it can. */
export function faultOfSettings(settings: Record<string, string>): string | null {
  const misspelt = Object.keys(settings).find(name => !settingNames.includes(name))
  if (misspelt) return `There is no setting ${misspelt}; ${nearestTo(misspelt)} was probably meant.`
  const env = settings.APP_ENV?.trim() ?? ''
  if (!/^(prod(uction)?|stag(e|ing)|dev(elopment)?)?$/i.test(env)) {
    return `APP_ENV must be production, staging or development, and ${env} is none of them.`
  }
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
  const tiles = settings.MAP_TILE_URL
  if (tiles && !/^(https:\/\/|\/)/.test(tiles)) {
    return 'MAP_TILE_URL must begin with https://, or the browser will not show the map.'
  }
  if (tiles && !['{z}', '{x}', '{y}'].every(part => tiles.includes(part))) {
    return `MAP_TILE_URL must say where {z}, {x} and {y} belong, and ${tiles} does not.`
  }
  const missing = neededForPush.find(name => !settings[name])
  if (missing && neededForPush.some(name => settings[name])) {
    return `${missing} is not set, and without it there is no push.`
  }
  return null
}

function nearestTo(name: string) {
  const sharedStart = (one: string, other: string) => {
    let length = 0
    while (length < one.length && one[length] === other[length]) length++
    return length
  }
  const backwards = (text: string) => [...text].reverse().join('')
  const likeness = (other: string) => sharedStart(name, other) + sharedStart(backwards(name), backwards(other))
  return settingNames.reduce((best, other) => (likeness(other) > likeness(best) ? other : best))
}

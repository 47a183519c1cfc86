import { expect, test } from 'vitest'
import { faultOfSettings } from './settings'

test.each<[Record<string, string>, RegExp]>([
  [{}, /not set/],
  [{ API_BASE_URL: ' ' }, /not set/],
  [{ API_BASE_URL: 'api.shop.ye', APP_ENV: 'staging' }, /whole address/],
  [{ API_BASE_URL: 'http://api.shop.ye' }, /public https/],
  [{ API_BASE_URL: 'https://localhost' }, /public https/],
  [{ API_BASE_URL: '/', MAP_TILE_URL: 'http://tiles.ye/{z}' }, /MAP_TILE_URL/],
  [{ API_BASE_URL: '/', MAP_TILE_URL: 'https://tiles.ye/{z}/{x}' }, /\{y\}/],
  [{ API_BASE_URL: '/', PUSH_PROJECT_ID: 'shop' }, /PUSH_API_KEY is not set/],
  [{ API_BASE_URL: '/', APP_ENV: 'stagging' }, /APP_ENV must be .* stagging/],
  [{ API_BASE_URL: '/', REALTIME_PTH: '/live' }, /no setting REALTIME_PTH; REALTIME_PATH /],
  [{ API_BASE_URI: '/' }, /; API_BASE_URL /],
  [{ API_BASE_URL: '/', PUSH_VAPID: 'x' }, /; PUSH_VAPID_KEY /],
  [{ API_BASE_URL: '/', MAP_URL: '/tiles' }, /; MAP_TILE_URL /],
  [{ API_BASE_URL: '/', APP_ENV: ' Prod ' }, /^none$/],
  [{ API_BASE_URL: '/' }, /^none$/],
  [{ API_BASE_URL: 'https://api.shop.ye/api/v1/' }, /^none$/],
  [{ API_BASE_URL: 'http://10.0.0.5', APP_ENV: 'staging' }, /^none$/],
])('a build with %j', (settings, fault) => expect(faultOfSettings(settings) ?? 'none').toMatch(fault))

import { expect, test } from 'vitest'
import { faultOfSettings } from './settings'

test.each<[Record<string, string>, RegExp]>([
  [{}, /not set/],
  [{ API_BASE_URL: ' ' }, /not set/],
  [{ API_BASE_URL: 'api.shop.ye', APP_ENV: 'staging' }, /whole address/],
  [{ API_BASE_URL: 'http://api.shop.ye' }, /public https/],
  [{ API_BASE_URL: 'https://localhost' }, /public https/],
  [{ API_BASE_URL: '/', MAP_TILE_URL: 'http://tiles.ye/{z}' }, /MAP_TILE_URL/],
  [{ API_BASE_URL: '/' }, /^none$/],
  [{ API_BASE_URL: 'https://api.shop.ye/api/v1/' }, /^none$/],
  [{ API_BASE_URL: 'http://10.0.0.5', APP_ENV: 'staging' }, /^none$/],
])('a build with %j', (settings, fault) => expect(faultOfSettings(settings) ?? 'none').toMatch(fault))

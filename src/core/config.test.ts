import { expect, test } from 'vitest'
import { readConfig } from './config'

const origin = 'https://app.example'
const built = (settings: Parameters<typeof readConfig>[0]) => readConfig(settings, origin)

test.each([
  [{}, 'https://api.brintova.example/api/v1'],
  [{ API_BASE_URL: ' https://h.example/// ' }, 'https://h.example/api/v1'],
  [{ API_BASE_URL: 'https://h.example/api/v1/' }, 'https://h.example/api/v1'],
  [{ API_BASE_URL: 'https://h.example/api' }, 'https://h.example/api/api/v1'],
  [{ API_BASE_URL: '/' }, 'https://app.example/api/v1'],
  [{ API_BASE_URL: ' ', APP_ENV: ' Staging ', API_BASE_URL_STAGING: 'https://s.example' }, 'https://s.example/api/v1'],
  [{ API_BASE_URL: '', APP_ENV: 'dev' }, 'https://api.brintova.example/api/v1'],
])('%j talks to %s', (settings, baseUrl) => {
  expect(built(settings).baseUrl).toBe(baseUrl)
})

test('a production build refuses an unsafe server, a development build takes it', () => {
  const unsafe = [
    'http://h.example',
    'https://localhost',
    'https://10.0.2.2',
    'https://x.ngrok.app',
    'https://h.example/v/api/v1',
    'nonsense',
  ]
  for (const API_BASE_URL of unsafe) {
    expect(() => built({ API_BASE_URL }).validateRuntimeConfiguration()).toThrow(
      'Production API must use a secure HTTPS',
    )
    built({ API_BASE_URL, APP_ENV: 'development' }).validateRuntimeConfiguration()
  }
  built({}).validateRuntimeConfiguration()
})

test('the live channel uses the same host and port without a path', () => {
  expect(built({ API_BASE_URL: 'https://h.example:8443' }).realtimeWebSocketUrl).toBe('wss://h.example:8443')
  expect(built({ API_BASE_URL: 'http://h.example' }).realtimeWebSocketUrl).toBe('ws://h.example')
})

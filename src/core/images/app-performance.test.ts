/*
 * Checks the decoding size, the public address of a picture and the loading in turn. The last test
 * swaps the clock and `Image` for its own, so that it decides when a picture has arrived;
 * `afterEach` puts both back.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { AppPerformance, publicImageUrl } from './app-performance'

vi.mock('@/core/config', () => ({ AppConfig: { baseUrl: 'https://api.shop.example:8443/api/v1' } }))

class FakeImage {
  src = ''
  onload?: () => void
}

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

// 10 × 2 = 20 is raised to 48, and 1000 × 3 = 3000 is cut to 2048.
test.each([
  [100, 2.75, 275],
  [10, 2, 48],
  [1000, 3, 2048],
  [0, 2, undefined],
  [-5, 2, undefined],
  [Number.POSITIVE_INFINITY, 2, undefined],
  [null, 2, undefined],
])('%s points at ratio %d decode at %s pixels', (size, ratio, pixels) => {
  expect(AppPerformance.cacheDimension(size, ratio)).toBe(pixels)
})

test.each([
  [' uploads/a.jpg ', 'https://api.shop.example:8443/uploads/a.jpg'],
  ['/img/a.jpg', 'https://api.shop.example:8443/img/a.jpg'],
  ['https://cdn.example/a.jpg', 'https://cdn.example/a.jpg'],
  ['images/a.jpg', null],
  ['data:image/png;base64,AA', null],
  [`/9j/${'A'.repeat(60)}`, null],
  ['/api/v1/files/uploaded-files/7/view', null],
  ['http://localhost/a.jpg', null],
  ['https://cdn.test/a.jpg', null],
  [null, null],
])('the picture %s is fetched from %s', (address, url) => expect(publicImageUrl(address)).toBe(url))

test('pictures load one at a time, each once, and stop with their page', async () => {
  vi.useFakeTimers()
  const loading: FakeImage[] = []
  vi.stubGlobal(
    'Image',
    class extends FakeImage {
      constructor() {
        super()
        loading.push(this)
      }
    },
  )
  const page = new AbortController()
  // With a maximum of 3 the batch is 1, 2 and 3, as the repeated 1 takes no place. The second call
  // finds all of its pictures scheduled and starts nothing.
  const pictures = [1, 1, 2, 3, 4].map(number => `uploads/${number}.jpg`)
  AppPerformance.preloadPublicImages(pictures, 3, page.signal)
  AppPerformance.preloadPublicImages(pictures.slice(0, 4), 3)
  const started = () => loading.map(({ src }) => src.slice(-5))

  await vi.advanceTimersByTimeAsync(0)
  expect(started()).toEqual(['1.jpg'])
  loading[0]?.onload?.()
  await vi.advanceTimersByTimeAsync(0)
  expect(started()).toEqual(['1.jpg', '2.jpg'])
  page.abort()
  // The 3000 ms let the wait for picture 2 run out; the loop then sees the ended signal before it
  // reaches picture 3.
  await vi.advanceTimersByTimeAsync(3000)
  expect(started()).toEqual(['1.jpg', '2.jpg'])
})

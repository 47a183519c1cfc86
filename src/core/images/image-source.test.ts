/*
 * Checks how a picture's text is sorted into a plain address, a protected path or nothing, with
 * the origin of the mocked `baseUrl` deciding what is our own.
 */
import { expect, test, vi } from 'vitest'
import { imageSource } from './image-source'

vi.mock('@/core/config', () => ({ AppConfig: { baseUrl: 'https://api.shop.example:8443/api/v1' } }))

/**
 * Exactly 64 characters, the fewest that are taken for base64; 63 are read as an address and fail.
 */
const jpeg = `/9j/${'A'.repeat(60)}`
const own = 'https://api.shop.example:8443'

test.each([
  ['   ', null],
  ['/demo/a b.png', { url: `${own}/demo/a%20b.png` }],
  ['uploads/a.png', { url: `${own}/uploads/a.png` }],
  ['//cdn.example/a.png', { url: `${own}//cdn.example/a.png` }],
  ['https://cdn.example/a.png', { url: 'https://cdn.example/a.png' }],
  ['cdn.example/a.png', null],
  ['http://localhost/a.png', null],
  ['https://shop.TEST/a.png', null],
  ['javascript:alert(1)', null],
  ['data:image/svg+xml,<svg/>', { url: 'data:image/svg+xml,<svg/>' }],
  ['data:text/html,<script>', null],
  [`${jpeg}\r\n`, { url: `data:image/png;base64,${jpeg}` }],
  ['A'.repeat(63), null],
  ['/api/v1/files/uploaded-files/7/view?v=2', { protectedPath: '/files/uploaded-files/7/view?v=2' }],
  [`${own}/files/uploaded-files/7/view`, { protectedPath: '/files/uploaded-files/7/view' }],
])('the picture %s comes from %o', (source, found) => expect(imageSource(source)).toEqual(found))

test('the token never goes to another server, nor to anything but a stored file', () => {
  // Only the port is missing, which already makes it another origin.
  const elsewhere = 'https://api.shop.example/api/v1/files/uploaded-files/7/view'
  expect(imageSource(elsewhere)).toEqual({ url: elsewhere })
  // `URL` resolves `%2e%2e` like `..`, so the path is `/me/wallet` before it is compared with that
  // of stored files.
  expect(imageSource('/files/uploaded-files/%2e%2e/%2e%2e/me/wallet')).toEqual({ url: `${own}/me/wallet` })
})

import { expect, test } from 'vitest'
import { mapLinks } from './map-links'

const point = { latitude: 15, longitude: 44.2 }

test('navigation falls back from the maps app to the web', () => {
  expect(mapLinks('navigation', { label: '', point }, { latitude: 15.1, longitude: 44 })).toEqual([
    'google.navigation:?q=15.0%2C44.2&mode=d',
    `geo:15.0,44.2?q=15.0,44.2(${encodeURIComponent('موقع العميل')})`,
    'https://www.google.com/maps/dir/?api=1&destination=15.0%2C44.2&travelmode=driving&origin=15.1%2C44.0',
  ])
})

test('an address without a point is searched for, and cannot add to the link', () => {
  expect(mapLinks('locationOnly', { label: 'a b&x=1#', point: null }, null)).toEqual([
    'https://www.google.com/maps/search/?api=1&query=a+b%26x%3D1%23',
  ])
})

test('the other map shows the way only when the driver’s position is known', () => {
  const link = (from: typeof point | null) => mapLinks('openStreetMap', { label: '', point }, from)[0]
  expect(link(null)).toMatch(/\/\?mlat=15.0&mlon=44.2#map=17\/15.0\/44.2$/)
  expect(link(point)).toMatch(/route=15.0%2C44.2%3B15.0%2C44.2$/)
})

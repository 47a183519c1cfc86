import { expect, test } from 'vitest'
import { fitting } from './kept-shape'

const usual = { name: '', price: null as number | null, cars: [] as string[], isOpen: true, since: new Date(0) }

test.each([
  [
    'what fits stays',
    { name: 'أ', price: 5, cars: ['1'], isOpen: false },
    { name: 'أ', price: 5, cars: ['1'], isOpen: false },
  ],
  [
    'a field that is gone or of another kind does not cost the others',
    { title: 'أ', name: 7, cars: {}, price: 5 },
    { price: 5 },
  ],
  ['a choice that was taken back is a choice', { name: null }, { name: null }],
  ['a date is one again', { since: '2026-10-01T00:00:00.000Z' }, { since: new Date('2026-10-01T00:00:00.000Z') }],
  ['what is no record is nothing', ['أ'], {}],
])('%s', (_case, kept, left) => {
  expect(fitting(usual, kept)).toEqual(left)
})

test('where the fields have no fixed names, all stay', () => {
  expect(fitting({}, { push: true })).toEqual({ push: true })
})

import { expect, test } from 'vitest'
import { keepPlaces } from './keep-places'

test.each([
  { what: 'a first answer comes as it is sorted', places: '', shown: 'abc', rows: 'abc' },
  { what: 'a poll that sorts otherwise moves nothing', places: 'abc', shown: 'cab', rows: 'abc' },
  { what: 'new rows come first, also from the middle', places: 'abc', shown: 'xcayb', rows: 'xyabc' },
  { what: 'the next page of a long list comes last', places: 'abc', shown: 'abcde', rows: 'abcde' },
  { what: 'what has gone leaves the others in order', places: 'abc', shown: 'ca', rows: 'ac' },
  { what: 'a row that only the filter has lost stays', places: 'abc', shown: 'cx', all: 'xcba', rows: 'abcx' },
  { what: 'a list of new rows alone is sorted as it came', places: 'abc', shown: 'zyx', rows: 'zyx' },
])('$what', ({ places, shown, all = shown, rows }) => {
  expect(keepPlaces([...places], [...shown], row => row, [...all]).join('')).toBe(rows)
})

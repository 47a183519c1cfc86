import { expect, test } from 'vitest'
import { filled } from './body'

test('a body loses its blanks, and keeps zero and false', () => {
  const typed = { note: ' a b ', blank: '  ', none: null, missing: undefined, fee: 0, urgent: false }
  expect(filled(typed)).toStrictEqual({ note: 'a b', fee: 0, urgent: false })
})

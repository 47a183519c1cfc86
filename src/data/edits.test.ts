import { expect, test, vi } from 'vitest'
import { changedFields, changesAlone, hasAllSent, hasTaken, tellsNote, wholeRecord } from './edits'

test.each([
  ['without a note', '', [{ note: 'نفدت' }], true],
  ['the same note', ' نفدت ', [{ note: '' }, { note: 'نفدت' }], true],
  ["a colleague's note", 'نفدت', [{ note: 'تأخر' }], false],
  ['a history without notes', 'نفدت', [{ note: '' }], true],
])('a step %s', (_case, note, history, isIt) => expect(tellsNote(history, note)).toBe(isIt))

test('an edit reads the record only before a second try, which stops where a colleague went on', async () => {
  const read = vi.fn(async () => ({ price: 800 }))
  const body = changesAlone({ price: 950 }, { price: 900 }, read)
  expect([await body(), read.mock.calls.length]).toEqual([{ price: 950 }, 0])
  await expect(body()).rejects.toThrow('غيّر شخص آخر')
  const blind = changesAlone({ price: 950 }, undefined, read)
  expect([await blind(), await blind(), read.mock.calls.length]).toEqual([{ price: 950 }, { price: 950 }, 1])
  // The first try may have arrived, or a colleague has changed something else.
  const repeated = changesAlone({ price: 800 }, { price: 900, stock: 1 }, async () => ({ price: 800, stock: 5 }))
  expect([await repeated(), await repeated()]).toEqual([{ price: 800 }, { price: 800 }])
})

test('an edit of a whole record is laid over what holds at that moment', async () => {
  let held = { city: 'عدن', district: 'كريتر', phone: '777', note: '' }
  const edited = { city: 'تعز', district: '', phone: '٧٧٨', note: 'قديمة' }
  const body = wholeRecord(async () => held, edited, ['city', 'phone'], { together: [['city', 'district']] })
  expect(await body()).toEqual({ ...edited, note: '' })
  // The server stores a number in Latin digits.
  held = { ...held, phone: '778', note: 'مغلق' }
  expect(await body()).toEqual({ ...edited, note: 'مغلق' })
  held = { ...held, city: 'إب' }
  await expect(body()).rejects.toThrow('غيّر شخص آخر')
})

test('nothing is the empty text, also to a server that says null', () => {
  const before = { name: 'مرآة', note: null, city: '' }
  expect(changedFields(before, { name: '', note: '', city: undefined })).toStrictEqual({ name: '' })
})

test.each([
  ['the same, with more', { price: 950, color: 'أحمر' }, true],
  ['of which a field is not told', { name: 'x' }, true],
  ['with another price', { price: 900 }, false],
])('a row %s, holds what was sent: %s', (_case, row, holds) =>
  expect(hasAllSent(row, { price: 950, color: undefined })).toBe(holds),
)

test('a record has taken an edit, or not yet, or somebody else has changed the same field', () => {
  const sent = { price: 950, note: undefined }
  const before = { price: 900, note: '', stock: 1 }
  expect(hasTaken({ price: 950, note: 'x', stock: 5 }, sent, before)).toBe(true)
  expect(hasTaken({ price: 900, note: 'x', stock: 5 }, sent, before)).toBe(false)
  expect(() => hasTaken({ price: 800 }, sent, before)).toThrow('غيّر شخص آخر')
})

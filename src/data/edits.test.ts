import { expect, test, vi } from 'vitest'
import { changesAlone, tellsNote } from './edits'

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
})

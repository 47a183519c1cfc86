import { expect, test } from 'vitest'
import { lookUp, teller, textChoices } from './labels'

const tell = teller({ PAID: 'own' }, 'none', { PAID: 'shared', FAILED: 'shared' })

test.each([
  ['paid', 'own'],
  ['FAILED', 'shared'],
  ['on_hold', 'on_hold'],
  ['', 'none'],
])('the code "%s" is told as %s', (code, label) => expect(tell(code)).toBe(label))

test.each(['constructor', 'toString', '__proto__'])('%s is in no table', code =>
  expect(lookUp({ PAID: 'own' }, code)).toBeUndefined(),
)

test('a city that several records name is offered once, and a blank one never', () =>
  expect(textChoices(['صنعاء', '', 'عدن', ' ', 'صنعاء']).map(choice => choice.value)).toEqual(['صنعاء', 'عدن']))

/*
 * Pins down which messages of a conversation `recognise` takes for those sent from here, one rule
 * to a row, with the expected stamps listed by message id.
 */
import { expect, test } from 'vitest'
import { recognise, type SentMessage } from './sent-messages'

/**
 * By default written after message 1, so the search starts behind it. Where a row leaves message 1
 * out, the search starts at the top.
 */
const sent = (stamp: string, text: string, more: Partial<SentMessage> = {}): SentMessage => ({
  ...{ stamp, text, files: [], state: 'unconfirmed', after: '1' },
  ...more,
})
const own = (id: string, text: string) => ({ id, text, mine: true })
/** Message 1 was there before anything was sent. */
const before = own('1', 'نعم')

// In the last row `b` claims 2 by its words first; only then does the accepted `a` take 3,
// whatever that says.
test.each<[what: string, here: SentMessage[], there: { id: string; text: string; mine: boolean }[], found: object]>([
  ['only the same words said before', [sent('a', 'نعم')], [before], {}],
  ['the same words of somebody else', [sent('a', 'نعم')], [before, { ...own('2', 'نعم'), mine: false }], {}],
  ['the message, its blanks tidied up', [sent('a', 'نعم\n\nغدًا')], [before, own('2', 'نعم غدًا')], { 2: 'a' }],
  [
    'one of two, and it was accepted',
    [sent('a', 'نعم'), sent('b', 'نعم', { state: 'sent' })],
    [own('2', 'نعم')],
    { 2: 'b' },
  ],
  ['one that was known already', [sent('a', 'نعم', { seenAs: '2' }), sent('b', 'نعم')], [own('2', 'نعم')], { 2: 'a' }],
  [
    'other words for an accepted message, after the one that has its own',
    [sent('a', 'كلمة', { state: 'sent' }), sent('b', 'نعم')],
    [before, own('2', 'نعم'), own('3', '***')],
    { 2: 'b', 3: 'a' },
  ],
])('the conversation holds %s', (_, here, there, found) => {
  expect(Object.fromEntries(recognise(there, here))).toEqual(found)
})

import { beforeEach, expect, test, vi } from 'vitest'
import { apiClient } from '@/core/http/api-client'
import { ApiException } from '@/core/http/api-exception'
import type { SentForm } from '@/ui/fields/use-fields'
import { FormPress } from './form-press'

let kept: SentForm | undefined
let isSameSession: boolean
let press: FormPress

beforeEach(() => {
  kept = undefined
  isSameSession = true
  vi.spyOn(apiClient, 'watchSession').mockReturnValue(() => isSameSession)
  const noteSent = (sent?: SentForm) => {
    kept = sent
  }
  press = new FormPress(() => ({ sent: () => kept, noteSent }))
})

const posts = { '/parts#0': { key: 'a', at: 1 } }

test('a press is noted before anything leaves, and not by the next person', () => {
  const { onSent } = press.begin('one', () => ({ price: 950 }))
  expect(kept).toMatchObject({ id: 'one', values: { price: 950 }, posts: {} })
  isSameSession = false
  onSent(posts)
  expect(kept?.posts).toEqual({})
})

test('a new press ends the last one, whose late answers change nothing', () => {
  const endPress = vi.spyOn(apiClient, 'endPress')
  const { onSent } = press.begin('one', () => ({ price: 950 }))
  press.begin('two', () => ({ price: 970 }))
  expect(endPress).toHaveBeenCalledWith('one')
  onSent(posts)
  expect([kept?.id, press.unclear?.id]).toEqual(['two', 'two'])
})

test('whoever left the sheet has left it also when the form opens again', () => {
  press.begin('one', () => ({}))
  press.leaveSheet()
  expect([press.isAwaited('one'), kept?.hasLeft]).toEqual([false, true])
})

test.each([
  ['refused', {}, { isRefused: true }, false],
  ['stopped by a read, before what was lost earlier could be sent again', {}, {}, true],
  ['refused after its picture had arrived', {}, { answer: { status: 200, data: {} }, isGroundwork: true }, false],
  ['refused after its record was made', {}, { answer: { status: 200, data: {} } }, true],
  ['refused after its record was found', {}, { isFound: true }, true],
  ['refused, which may be the echo of an earlier try', { followsLoss: true }, {}, true],
  ['lost', { unknownOutcome: true }, {}, true],
])('a press that was %s is kept only if the server may have it', (_case, what, post, mayHaveIt) => {
  press.begin('one', () => ({})).onSent({ '/parts#0': { ...posts['/parts#0'], ...post } })
  const error = Object.assign(new ApiException('', { statusCode: 422, errorCode: 'badResponse' }), what)
  expect(press.failed(error, {})).toBe(mayHaveIt)
  expect(kept !== undefined).toBe(mayHaveIt)
})

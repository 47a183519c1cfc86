import { beforeEach, expect, vi } from 'vitest'
import { ApiException } from '@/core/http/api-exception'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { busiestSecond } from '@/platform/phones.fixture'
import { app } from './simulation/app.fixture'
import { clock, story } from './simulation/clock.fixture'
import { ToldServer } from './simulation/told-server.fixture'
import { waitQuietly, waitWithPerson } from './waiting'

let server: ToldServer
const order = () => app.apiClient.post('/order')
const read = () => app.apiClient.patch('/news', { data: { isRead: true } })
const sheet = () => [...app.sheets.values()][0]?.props

beforeEach(async () => {
  server = await ToldServer.start()
  server.answers = Array(60).fill(504)
})

/** Presses a button and says, when that has ended, how. */
function press(work: () => Promise<unknown>) {
  const waiting = waitWithPerson({})
  const end = vi.fn()
  app.apiClient.once(work, { waitOut: waiting.waitOut, hasLeft: waiting.hasLeft }).then(
    () => end('done'),
    ({ message }) => end(message),
  )
  end.mockImplementation(waiting.end)
  return { ...waiting, end }
}

story('what nobody waits for is tried three more times in silence, and a POST not even once', async () => {
  const ends = [read, order].map(work => app.apiClient.once(work, { waitOut: waitQuietly }).catch(() => 'failed'))
  await clock.pass(500)
  expect([await ends[1], server.sent.length]).toEqual(['failed', 2])
  await clock.pass(60_000)
  expect(await Promise.all(ends)).toEqual(['failed', 'failed'])
  expect([server.sent.filter(one => one.method === 'PATCH').length, server.sent.length, app.sheets.size]).toEqual([
    4, 5, 0,
  ])
})

story('whoever stays is waited with for as long as it takes, and sees when the app asks again', async () => {
  const { end } = press(read)
  await clock.pass(500)
  expect(sheet()).toBeUndefined()
  await clock.pass(290_000)
  expect([sheet()?.isAsking, end.mock.calls]).toEqual([false, []])
  server.answers = []
  const answer = server.later()
  await clock.pass(10_000)
  expect(sheet()?.isAsking).toBe(true)
  await answer()
  expect([sheet(), end.mock.calls]).toEqual([undefined, [['done']]])
})

story('when the line is back the app asks within three seconds, but not a whole town in the same one', async () => {
  const listeners: (() => void)[] = []
  const addEventListener = (name: string, run: () => void) => name === 'online' && listeners.push(run)
  vi.stubGlobal('window', { addEventListener, removeEventListener() {} })
  const asked: number[] = []
  const loss = { count: 9, canAsk: true, failure: new ApiException('') }
  for (let phone = 0; phone < 300; phone++)
    void waitWithPerson({})
      .waitOut(loss)
      .then(() => asked.push(Date.now()))
  await clock.pass(100)
  for (const isBack of listeners) isBack()
  await clock.pass(3000)
  vi.stubGlobal('window', undefined)
  expect(asked).toHaveLength(300)
  expect(busiestSecond(asked)).toBeLessThan(0.5)
})

story('for whoever has left the server is read for about two minutes more', async () => {
  const { end, leave } = press(() => writeOrConfirm(order, () => app.apiClient.get('/order')))
  await clock.pass(10_000)
  leave()
  expect(sheet()).toBeUndefined()
  await clock.pass(60_000)
  expect(end).not.toHaveBeenCalled()
  await clock.pass(120_000)
  expect(end).toHaveBeenCalledTimes(1)
})

story('a POST that cannot be looked for waits for a word', async () => {
  const cover = vi.spyOn(app, 'cover')
  press(order)
  await clock.pass(60_000)
  // Its buttons stay as they are.
  expect(cover).toHaveBeenCalledTimes(1)
  expect([sheet()?.isAsking, sheet()?.canAsk, server.sent.length]).toEqual([false, false, 1])
  sheet()?.onConfirm?.()
  await clock.pass(20)
  expect(server.sent).toHaveLength(2)
})

story('nothing more is sent of a press once one of its steps was refused', async () => {
  server.answers = [504, 422]
  press(() => Promise.all([read(), order()]))
  await clock.pass(60_000)
  expect(server.sent).toHaveLength(2)
})

import { beforeEach, expect, test, vi } from 'vitest'
import { MovedOn } from '@/core/saving/until-answered'
import { writeOrConfirm } from '@/core/saving/write-or-confirm'
import { draw } from '@/ui/draw.fixture'
import { app } from './simulation/app.fixture'
import { clock, inOwnTime, story } from './simulation/clock.fixture'
import { ToldServer } from './simulation/told-server.fixture'
import { type ActionOptions, useAction } from './use-action'

type Options = ActionOptions<[subject?: string | number | object], unknown>

let server: ToldServer
let action: ReturnType<typeof useAction<[subject?: string | number | object], unknown>>
const said = vi.fn()
const onDone = vi.fn()
const onFail = vi.fn()

const order = () => app.apiClient.post('/order')

async function open(options: Options = {}, work: () => Promise<unknown> = order) {
  draw(() => {
    action = useAction(work, { done: 'تم', ...options })
  })
  await clock.pass(20)
}

async function press(subject?: string | number | object) {
  void action.run(subject)
  await clock.pass(20)
}

const leaveSheet = async () => {
  for (const { props } of app.sheets.values()) props.onLeave?.()
  await clock.pass(20)
}

beforeEach(async () => {
  vi.clearAllMocks()
  app.showSnack = said
  location.pathname = '/orders'
  server = await ToldServer.start()
})

story('two taps on one spot are one press, and other rows of a list can be pressed meanwhile', async () => {
  const answer = [server.later(), server.later(), server.later()]
  await open()
  for (const subject of ['7099', '7099', 7100, { note: 'a' }, { note: 'b' }]) await press(subject)
  expect([server.sent.length, action.busyWith('7099'), action.busyWith(7100), action.busyWith('7101')]).toEqual([
    3,
    true,
    true,
    false,
  ])
  const rest = vi.spyOn(app, 'restSteps')
  for (const one of answer) await one()
  expect(rest).toHaveBeenCalledTimes(3)
  expect([action.busy, said.mock.calls.length]).toEqual([false, 3])
})

story('whoever leaves the sheet can press again, and the end of the first press does not free the second', async () => {
  await open({ onFail }, () => writeOrConfirm(order, async () => false))
  server.answers = [504]
  await press()
  await clock.pass(2000)
  await leaveSheet()
  expect([action.busy, said.mock.calls]).toEqual([false, []])
  const answer = server.later()
  await press()
  await clock.pass(20_000)
  expect(said).toHaveBeenCalledWith(expect.stringContaining('خرجت قبل اكتمال الحفظ'), expect.anything())
  expect(action.busy).toBe(true)
  await answer()
  expect(said).toHaveBeenLastCalledWith('تم', expect.anything())
})

test.each([
  [{}, 'sheet', '«حفظ» في «إضافة فرع»: خرجت قبل اكتمال الحفظ'],
  [{}, 'page', '«حفظ» في «إضافة فرع»: نفدت القطعة'],
  [{ failed: 'تعذر حفظ الفرع: ' }, 'page', 'تعذر حفظ الفرع: نفدت القطعة'],
])('a reason that may stand beside the next press names its own: %j, after leaving the %s', (options, what, text) =>
  inOwnTime(async () => {
    const named = (textContent: string) => ({ textContent, getAttribute: () => null })
    const dialog = { querySelector: () => named('إضافة فرع') }
    const closest = (kind: string) => (kind === 'dialog' ? dialog : named('حفظ'))
    vi.stubGlobal('document', { ...document, activeElement: { closest } })
    await open(options, () => writeOrConfirm(order, async () => false))
    const answer = what === 'page' ? server.later() : undefined
    if (!answer) server.answers = [504]
    await press()
    vi.stubGlobal('document', { ...document, activeElement: null })
    if (answer) location.pathname = '/home'
    await answer?.(422)
    await clock.pass(2000)
    await leaveSheet()
    await clock.pass(20_000)
    expect(said).toHaveBeenCalledWith(expect.stringContaining(text), expect.anything())
  }),
)

story('whoever leaves the sheet has been told where to look, and hears only what is known', async () => {
  await open({ onFail })
  server.answers = [504]
  await press()
  await leaveSheet()
  expect([said.mock.calls, onFail.mock.calls]).toEqual([[], []])
  const isThere = vi.fn(async () => isThere.mock.calls.length > 2)
  await open({ onDone }, () => writeOrConfirm(order, isThere))
  server.answers = [504]
  await press()
  await clock.pass(2000)
  await leaveSheet()
  await clock.pass(5000)
  expect([said.mock.calls.length, onDone.mock.calls]).toEqual([1, []])
})

test.each([
  ['stays', 200, ['تم'], 1, 0],
  ['has gone to another page', 200, [], 0, 0],
  ['stays', 422, [], 0, 1],
  ['has gone to another page', 422, ['تعذر الطلب: نفدت القطعة'], 0, 0],
  ['has handed on the phone', 422, [], 0, 0],
  ['has lost the session', 401, [], 0, 1],
  ['stays, where there is nothing to say,', 200, [], 1, 0],
])('who %s hears of a press that ends with %i: %j', (what, status, texts, done, failed) =>
  inOwnTime(async () => {
    const answer = server.later()
    await open({ onDone, onFail, failed: 'تعذر الطلب: ', ...(what.includes('nothing') && { done: undefined }) })
    await press()
    if (what.includes('page')) location.pathname = '/home'
    if (what.includes('phone')) await server.phone.signIn('B', 'other')
    server.answers = [401]
    await answer(status)
    expect(said.mock.calls.map(([text]) => text)).toEqual(texts)
    expect([onDone.mock.calls.length, onFail.mock.calls.length]).toEqual([done, failed])
  }),
)

test.each([
  ['worked', [], undefined, 1],
  ['was refused', [422], undefined, 0],
  ['was about something that is gone', [404], undefined, 1],
  ['came too late', [409], undefined, 1],
  ['found that a colleague went on', [], new MovedOn('غيّره شخص آخر'), 1],
  ['may have worked', [500, 500], undefined, 1],
])('what is on screen loads anew after a press that %s', (_case, statuses, failure, times) =>
  inOwnTime(async () => {
    const afterWrite = vi.spyOn(app, 'afterWrite')
    await open({}, () => (failure ? Promise.reject(failure) : app.apiClient.patch('/order')))
    server.answers = statuses
    await press()
    await clock.pass(2000)
    expect(afterWrite).toHaveBeenCalledTimes(times)
  }),
)

story('the next person on the phone hears nothing of a file that could not be read', async () => {
  await open({}, () => clock.wait(50).then(() => Promise.reject(new Error('الملف تالف'))))
  await press()
  await server.phone.signIn('B', 'other')
  await clock.pass(100)
  expect(said).not.toHaveBeenCalled()
})

test.each([
  ['طلباتك', [500, 500], 'حدث خطأ في الخادم. حاول مرة أخرى بعد قليل. قد تكون العملية تمت؛ راجع طلباتك قبل أن تعيدها.'],
  [undefined, [500, 500], 'حدث خطأ في الخادم. حاول مرة أخرى بعد قليل. قد تكون العملية تمت؛ تحقق منها قبل أن تعيدها.'],
  ['طلباتك', [504, 422], 'نفدت القطعة. ربما وصلت محاولتك السابقة التي انقطع ردها؛ راجع طلباتك أولًا.'],
  [undefined, [504, 422], 'نفدت القطعة. ربما وصلت محاولتك السابقة التي انقطع ردها؛ تحقق منها أولًا.'],
])('whoever stays is told what may have happened, and to look in %s', (lookIn, statuses, text) =>
  inOwnTime(async () => {
    await open({ lookIn }, () => app.apiClient.patch('/order'))
    server.answers = statuses
    await press()
    await clock.pass(2000)
    expect(said).toHaveBeenCalledWith(text, expect.anything())
  }),
)

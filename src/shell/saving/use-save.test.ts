import { beforeEach, expect, test, vi } from 'vitest'
import { MovedOn } from '@/core/saving/until-answered'
import { personalDraft } from '@/data/auth/personal-draft'
import { draw } from '@/ui/draw.fixture'
import { required } from '@/ui/fields/checks'
import { useFields } from '@/ui/fields/use-fields'
import { app } from './simulation/app.fixture'
import { clock, inOwnTime, story } from './simulation/clock.fixture'
import { ToldServer } from './simulation/told-server.fixture'
import { useSave } from './use-save'

const blank = { price: '', note: '' }
type Values = typeof blank
type Send = (values: Values, changes: Partial<Values>) => Promise<unknown>

let server: ToldServer
let form: ReturnType<typeof useFields<Values>>
let save: ReturnType<typeof useSave<Values, unknown>>
let close = () => {}
/** Where the person goes who leaves the sheet, if not back. */
let onLeave: (() => void) | undefined

const edit: Send = (_, data) => app.apiClient.patch('/part', { data })
const create: Send = data => app.apiClient.post('/part', { data })
/** Its picture gets a name on the way. */
const publish: Send = async values => {
  await create(values, {})
  form.set({ note: 'picture 1' })
  await clock.wait(5)
  await app.apiClient.put('/picture', {})
}
const bodies = () => server.sent.map(({ path, data }) => data ?? path)

/** A form that stays where it is when it is saved. */
async function open(send: Send, initial = blank, hasDraft = true) {
  close()
  close = draw(() => {
    form = useFields(initial, { price: required() }, hasDraft ? { draft: personalDraft('brintova.part') } : {})
    save = useSave(form, send, {
      onLeave,
      done: 'تم الحفظ',
      refusal: filled => filled && form.values.note === 'مسروق' && 'لا يباع هذا هنا',
    })
  })
  await clock.pass(20)
}

async function type(values: Partial<Values>) {
  form.set(values)
  await clock.pass(20)
}

async function submit(values: Partial<Values> = {}) {
  await type(values)
  save.submit()
  await clock.pass(20)
}

beforeEach(async () => {
  vi.restoreAllMocks()
  onLeave = undefined
  vi.stubGlobal('requestAnimationFrame', () => {})
  close()
  server = await ToldServer.start()
})

story('what a form refuses is not sent, and the reason is said', async () => {
  const said = vi.spyOn(app, 'showSnack')
  await open(create)
  await submit()
  expect(said).not.toHaveBeenCalled()
  await submit({ price: '950', note: 'مسروق' })
  expect(said).toHaveBeenCalledWith('لا يباع هذا هنا', expect.anything())
  expect(server.sent).toEqual([])
})

story('an edit sends what was changed since the last save, and not what was refused and put back', async () => {
  await open(edit, { price: '900', note: '' }, false)
  await submit({ price: '950' })
  expect(form.changed).toBe(false)
  server.answers = [422]
  await submit({ note: 'مستعمل' })
  await submit({ note: '', price: '970' })
  expect(bodies()).toEqual([{ price: '950' }, { note: 'مستعمل' }, { price: '970' }])
})

story('an edit that is answered after its page has closed leaves alone what was typed since', async () => {
  const answer = server.later()
  await open(edit)
  await submit({ price: '950' })
  await open(edit)
  await type({ price: '970' })
  await answer()
  await open(edit)
  expect([form.values.price, server.sent.length]).toEqual(['970', 1])
})

story('an edit that is opened again while its answer is missing counts as not saved', async () => {
  const said = vi.spyOn(app, 'showSnack')
  const answer = server.later()
  await open(edit)
  await submit({ price: '950' })
  await open(edit)
  await answer()
  expect([form.isRestored, said.mock.calls]).toEqual([true, []])
})

story('a form whose page has closed is empty once it is saved', async () => {
  const answer = server.later()
  await open(edit)
  await submit({ price: '950' })
  close()
  await answer()
  await open(edit)
  expect(form.values.price).toBe('')
})

story('the same, pressed again once it is saved, is meant again', async () => {
  await open(create)
  await submit({ price: '950' })
  await submit()
  expect(server.sent).toHaveLength(2)
})

story('a file that was sent with a new record is known when the form opens again', async () => {
  const seen: string[] = []
  const attach: Send = async ({ price, note }) => {
    seen.push(note)
    await app.apiClient.post('/file', { isGroundwork: true })
    form.set({ note: 'file 1' })
    await clock.wait(5)
    await create({ price, note: 'file 1' }, {})
  }
  server.answers = [200, new Promise(() => {})]
  await open(attach)
  await submit({ price: '950' })
  await open(attach)
  expect(seen).toEqual(['', 'file 1'])
})

story('the same, pressed again, goes on where it has failed; something else is a new press', async () => {
  server.answers = [200, 422, 422]
  await open(publish)
  await submit({ price: '950' })
  await submit()
  expect(bodies()).toEqual([{ price: '950', note: '' }, '/picture', '/picture'])
  await type({ price: '970' })
  await open(publish)
  expect([form.values.price, server.sent.length]).toEqual(['970', 3])
  await submit()
  expect(bodies().slice(3)).toEqual([{ price: '970', note: 'picture 1' }, '/picture'])
})

/** Its answer was lost, and the page was left. */
async function leaveUnanswered(send: Send) {
  server.answers = [504]
  await open(send, { price: '', note: 'أمس' })
  await submit({ price: '950' })
  for (const { props } of app.sheets.values()) props.onLeave?.()
}

story('who leaves the sheet leaves the page, and is asked later with what was sent', async () => {
  const goBack = vi.spyOn(app, 'goBack')
  await leaveUnanswered(create)
  expect(goBack).toHaveBeenCalledTimes(1)
  await open(create, { price: '', note: 'اليوم' })
  const [question] = app.sheets.values()
  question?.props.onKeep?.()
  await clock.pass(20)
  expect([form.values, server.sent.length, app.sheets.size]).toEqual([{ price: '950', note: 'أمس' }, 1, 0])
  onLeave = vi.fn()
  await leaveUnanswered(create)
  expect([onLeave, goBack].map(leave => vi.mocked(leave).mock.calls.length)).toEqual([1, 1])
})

test.each([
  ['asked when something else fails', 'stays', new Error('لا مدن'), true],
  ['told when a colleague went on', 'stays', new MovedOn('غيّره شخص آخر'), false],
  ['not asked when the page has closed', 'leaves', new Error('لا مدن'), false],
])('whoever opens a form again whose answer was lost is %s', (_case, what, failure, isAsked) =>
  inOwnTime(async () => {
    await leaveUnanswered(create)
    await open(() => clock.wait(50).then(() => Promise.reject(failure)))
    if (what === 'leaves') close()
    await clock.pass(100)
    expect(app.sheets.size).toBe(Number(isAsked))
    close()
    await clock.pass(0)
    expect(app.sheets.size).toBe(0)
  }),
)

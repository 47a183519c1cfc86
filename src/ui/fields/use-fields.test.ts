import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { draw } from '../draw.fixture'
import { required } from './checks'
import { same, useFields } from './use-fields'

const initial = { name: 'فرع عدن', price: '900', note: '' }
type Values = typeof initial
type Form = ReturnType<typeof useFields<Values>>

let form: Form
let kept: Partial<Values>
let close: () => void
const noteSent = vi.fn()
const focus = vi.fn()

function open() {
  const keep = (changes: Partial<Values>) => {
    kept = changes
  }
  const draft = { read: () => kept, keep, noteSent }
  close = draw(() => {
    form = useFields(initial, { name: required('أدخل الاسم') }, { draft })
  })
}

async function change(how: (form: Form) => void) {
  how(form)
  await new Promise(done => setTimeout(done))
}

beforeEach(() => {
  kept = {}
  vi.clearAllMocks()
  vi.stubGlobal('requestAnimationFrame', (task: () => void) => task())
  vi.stubGlobal('document', { querySelectorAll: () => [], querySelector: () => ({ focus }) })
})
afterEach(() => close())

test('what is wrong shows from the first try on, with the focus there, and no more once it is saved', async () => {
  open()
  await change(() => form.set({ name: '' }))
  expect(form.field('name').error).toBeUndefined()
  await change(() => expect(form.check()).toBe(false))
  expect([form.field('name').error, focus.mock.calls.length]).toEqual(['أدخل الاسم', 1])
  await change(() => form.set({ name: 'فرع تعز' }))
  expect([form.field('name').error, form.check()]).toEqual([undefined, true])
  await change(() => form.markSaved())
  await change(() => form.set({ name: '' }))
  expect(form.field('name').error).toBeUndefined()
})

test('a date that the browser cannot read is shown, not saved as none', () => {
  const reportValidity = vi.fn()
  const fields = [{ validity: {} }, { validity: { badInput: true }, reportValidity }]
  // Its dialog lies over others.
  const dialogs = [[], fields].map(inputs => ({ querySelectorAll: () => inputs }))
  vi.stubGlobal('document', { querySelectorAll: (what: string) => (what === 'dialog[open]' ? dialogs : []) })
  open()
  expect([form.check(), reportValidity.mock.calls.length]).toEqual([false, 1])
})

test('newer values of the server come in, except where the person typed or a try may have arrived', async () => {
  open()
  await change(() => form.set({ price: '950' }))
  form.tried.add('note')
  await change(() => form.refill({ name: 'فرع المكلا', price: '920', note: 'مغلق' }))
  expect(form.values).toEqual({ name: 'فرع المكلا', price: '950', note: '' })
  expect(form.changes).toEqual({ price: '950', note: '' })
})

test('only what did not arrive stays typed, at once and after the form opens again', async () => {
  open()
  await change(() => form.set({ price: '950', note: 'مغلق' }))
  form.tried.add('price')
  form.markSaved({ note: 'مغلق' })
  // Its page may close now, before anything is drawn.
  expect([kept, noteSent.mock.calls, form.tried.size]).toEqual([{ note: 'مغلق' }, [[]], 0])
  close()
  open()
  expect([form.isRestored, form.values.note, form.changes]).toEqual([true, 'مغلق', { note: 'مغلق' }])
  await change(() => form.reset())
  await change(() => form.set({ price: '970' }))
  expect([form.isRestored, form.values.note]).toEqual([false, ''])
})

test('what was typed another time can be put back, and says so', async () => {
  open()
  expect([form.isRestored, form.changed]).toEqual([false, false])
  await change(() => form.restore({ price: '950' }))
  expect([form.isRestored, form.values.price]).toEqual([true, '950'])
  await change(() => form.set({ price: '900' }))
  expect(form.isRestored).toBe(false)
})

test('a choice that is taken back is the empty text', async () => {
  open()
  await change(() => form.choice('note').onChange('مغلق'))
  expect(form.values.note).toBe('مغلق')
  await change(() => form.choice('note').onChange(null))
  expect(form.values.note).toBe('')
})

test.each([
  ['removed', 'name', ' ', true],
  ['replaced', 'name', 'x', false],
  ['never there', 'note', ' ', false],
] as const)('a text that was %s', async (_case, name, text, isEmptied) => {
  open()
  await change(() => form.set({ [name]: text }))
  expect(form.emptied(name)).toBe(isEmptied)
})

const file = new Blob(['a'])
test.each([
  [{ city: { id: 1 }, days: ['sat'] }, { days: ['sat'], city: { id: 1 } }, true],
  [{ days: ['sat'] }, { days: ['sun'] }, false],
  [{ days: ['sat'] }, { days: ['sat'], city: 1 }, false],
  [{}, null, false],
  [file, file, true],
  [file, new Blob(['b']), false],
  [{}, file, false],
  [file, {}, false],
])('%j and %j are the same: %s', (one, other, are) => expect(same(one, other)).toBe(are))

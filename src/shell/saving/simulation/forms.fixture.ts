import { rowsOf } from '@/core/http/reply'
import { toMap, toText } from '@/core/read/read'
import { MovedOn } from '@/core/saving/until-answered'
import { createNew, followUp, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { personalDraft } from '@/data/auth/personal-draft'
import { wholeRecord } from '@/data/edits'
import { useFields } from '@/ui/fields/use-fields'
import { useAction } from '../use-action'
import { useSave } from '../use-save'
import { app } from './app.fixture'
import type { Row, Texts } from './server.fixture'

const read = async () => toMap((await app.apiClient.get('/record')).data) as Texts
const list = async (path: string) => rowsOf(await app.apiClient.get(path)) as unknown as Row[]
const post = (path: string, { content }: Texts, more?: object) =>
  app.apiClient.post(path, { data: { content, price: content, ...more } })
const create = (path: string, values: Texts, more?: object) =>
  createNew(
    () => post(path, values, more),
    () => list(path),
    one => one.content === values.content && one.price === values.content,
  )
const idOf = (made: Awaited<ReturnType<typeof create>>) => ('data' in made ? (made.data as { id: number }) : made).id
const giveHours = (path: string, made: Awaited<ReturnType<typeof create>>, hours = '') => {
  const id = idOf(made)
  return writeOrConfirm(
    () => app.apiClient.put(`${path}/${id}/hours`, { data: { hours } }),
    async () => {
      const held = (await list(path)).find(one => one.id === id)?.hours
      if (held && held !== hours) throw new MovedOn(`الساعات الآن ${held}`)
      return held === hours
    },
  )
}
const withoutFlag = ({ flag, steps, ...rest }: Texts) => rest
const timesIn = (steps = '', status: string) => steps.split(' ').filter(one => one === status).length
const patch = (data: Texts) => app.apiClient.patch('/record', { data })

/** The ways to save that the app's pages have. The first three change a record, the others add to a list. */
const send = {
  edit: (_: Texts, changes: Partial<Texts>) => patch(changes as Texts),
  whole: (values: Texts, changes: Partial<Texts>) =>
    app.apiClient.put('/record', { data: wholeRecord(read, values, Object.keys(changes), { toBody: withoutFlag }) }),
  /** The note is stored by itself, once the record is. */
  parts: async (_: Texts, { price, note }: Partial<Texts>) => {
    if (price) await patch({ price })
    return { note, reason: note && (await followUp(patch({ note }))) }
  },
  item: (values: Texts) => create('/item', values),
  branch: async (values: Texts) => {
    // Such a read may fail by itself, also while the form only looks what became of the branch.
    await read()
    return followUp(giveHours('/branch', await create('/branch', values), values.content))
  },
  /** Without its hours it has failed. */
  workshop: async (values: Texts) => {
    await giveHours('/workshop', await create('/workshop', values), values.content)
  },
  /** It needs other records first, which say nothing of their own. */
  listing: async (values: Texts) => {
    const parts: number[] = []
    for (const _ of ['left', 'right', 'middle']) {
      const add = () => app.apiClient.post('/product', { data: {}, isGroundwork: true })
      const made = await createNew(
        add,
        () => list('/product'),
        () => true,
      )
      parts.push(idOf(made))
    }
    return create('/listing', values, { parts })
  },
  /** Nowhere to be read. The phone's own store is asked first, as the cart does. */
  'top-up': async (values: Texts) => {
    await new Promise(done => setTimeout(done, 5))
    return post('/top-up', values)
  },
  /** Two equal ones are two movements. */
  stock: (values: Texts) => post('/stock', values),
}

const buttons = {
  /** It moves the record on from the state that its person sees. */
  step: ({ status = '' }: Texts, seen: Texts) =>
    writeOrConfirm(
      () => patch({ status }),
      async () => {
        const { status: now, steps } = await read()
        // Somebody may have taken it back since.
        if (timesIn(steps, status) > timesIn(seen.steps, status)) return true
        if (now !== status && `${now}+` !== status) throw new MovedOn(`الحالة الآن ${now}`)
        return now === status
      },
    ),
  /** Two at a time; one that fails does not stop the others. */
  many: async ({ lot }: Texts) => {
    for (const first of [1, 3, 5])
      await Promise.allSettled([first, first + 1].map(id => app.apiClient.patch(`/lot/${id}`, { data: { lot } })))
  },
}

export type Kind = keyof typeof send | keyof typeof buttons
type Button = keyof typeof buttons
export const kinds = Object.keys({ ...send, ...buttons }) as Kind[]
export const isEdit = (kind: Kind) => kind === 'edit' || kind === 'whole' || kind === 'parts'
export const isButton = (kind: Kind): kind is Button => kind in buttons
export const hasHours = (kind?: string) => kind === 'branch' || kind === 'workshop'
/** The others are small dialogs and buttons. */
export const hasDraft = (kind: Kind) => !isButton(kind) && kind !== 'stock'

const reasonIn = (result: unknown) => toText(result) || toText(toMap(result).reason)

/** A page of the app with one way to save. */
export function usePage(kind: Kind, record: Texts, id: number, onDone: () => void) {
  const ends = {
    done: (result: unknown) => `${id} done${reasonIn(result) && `, but ${reasonIn(result)}`}`,
    failed: `${id} `,
    onDone,
  }
  // A new one begins with something else each time, as a settlement does with what is due by then.
  const first = isEdit(kind) ? record : { content: '', start: String(id) }
  const form = useFields<Texts>(first, {}, hasDraft(kind) ? { draft: personalDraft(`brintova.${kind}`) } : {})
  const rest = (result: unknown) => {
    const { note } = toMap(result) as Texts
    return note && reasonIn(result) ? { note } : {}
  }
  const save = useSave(form, isButton(kind) ? async () => {} : send[kind], { ...ends, rest })
  const next: Texts = { step: { status: `${record.status}+` }, many: { lot: `lot ${id}` } }[kind as Button]
  const press = useAction(() => buttons[kind as Button](next, record), ends)
  return {
    values: form.values,
    changes: next ?? (form.changes as Texts),
    set: form.set,
    busy: save.busy || press.busy,
    submit: () => (next ? void press.run() : save.submit()),
  }
}

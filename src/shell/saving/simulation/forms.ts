import { MovedOn } from '@/core/saving/until-answered'
import { createNew, followUp, writeOrConfirm } from '@/core/saving/write-or-confirm'
import { personalDraft } from '@/data/auth/personal-draft'
import { wholeRecord } from '@/data/edits'
import { useFields } from '@/ui/fields/use-fields'
import { useAction } from '../use-action'
import { useSave } from '../use-save'
import { app } from './app'
import type { Row, Texts } from './server'

const read = async (path: string) => (await app.apiClient.get(path, { forceRefresh: true })).data
const post = (path: string, { content }: Texts) => app.apiClient.post(path, { data: { content } })
const create = (path: string, values: Texts) =>
  createNew(
    () => post(path, values),
    async () => ((await read(path)) as { id: number; content: string }[]).filter(one => one.content === values.content),
  )

/** The ways to save that the app's pages have. The first three change a record, the others add to a list. */
const send = {
  edit: (_: Texts, changes: Partial<Texts>) => app.apiClient.patch('/record', { data: changes }),
  whole: (values: Texts, changes: Partial<Texts>) =>
    app.apiClient.put('/record', {
      data: wholeRecord(async () => (await read('/record')) as Texts, values, Object.keys(changes)),
    }),
  /** A button that moves the record on from the state that its person sees. */
  step: ({ status = '' }: Texts) =>
    writeOrConfirm(
      () => app.apiClient.patch('/record', { data: { status } }),
      async () => {
        const now = ((await read('/record')) as Texts).status
        if (now !== status && `${now}+` !== status) throw new MovedOn(`الحالة الآن ${now}`)
        return now === status
      },
    ),
  item: (values: Texts) => create('/item', values),
  branch: async (values: Texts) => {
    // Such a read may fail by itself, also while the form only looks what became of the branch.
    await read('/record')
    const made = await create('/branch', values)
    const { id } = 'data' in made ? (made.data as { id: number }) : made
    const hours = values.content
    return followUp(
      writeOrConfirm(
        () => app.apiClient.put(`/branch/${id}/hours`, { data: { hours } }),
        async () => {
          const held = ((await read('/branch')) as Row[]).find(one => one.id === id)?.hours
          if (held && held !== hours) throw new MovedOn(`الساعات الآن ${held}`)
          return held === hours
        },
      ),
    )
  },
  /** It needs another record first, which says nothing of its own. */
  listing: async (values: Texts) => {
    await app.apiClient.post('/product', { data: {}, isGroundwork: true })
    return create('/listing', values)
  },
  /** Nowhere to be read. */
  'top-up': (values: Texts) => post('/top-up', values),
  /** Two equal ones are two movements. */
  stock: (values: Texts) => post('/stock', values),
}

export type Kind = keyof typeof send
export const kinds = Object.keys(send) as Kind[]
export const isEdit = (kind: Kind) => kind === 'edit' || kind === 'whole'
/** The others are small dialogs and buttons. */
export const hasDraft = (kind: Kind) => kind !== 'step' && kind !== 'stock'

/** A page of the app with one way to save. */
export function usePage(kind: Kind, record: Texts, id: number, onDone: () => void) {
  const ends = {
    done: (reason: unknown) => `${id} done${typeof reason === 'string' ? `, but ${reason}` : ''}`,
    failed: `${id} `,
    onDone,
  }
  // A new one begins with something else each time, as a settlement does with what is due by then.
  const first = isEdit(kind) ? record : { content: '', start: String(id) }
  const form = useFields<Texts>(first, {}, hasDraft(kind) ? { draft: personalDraft(`brintova.${kind}`) } : {})
  const save = useSave(form, send[kind], ends)
  const next: Texts = { status: `${record.status}+` }
  const step = useAction(() => send.step(next), ends)
  const isStep = kind === 'step'
  return {
    values: form.values,
    changes: isStep ? next : (form.changes as Texts),
    set: form.set,
    busy: save.busy || step.busy,
    submit: () => (isStep ? void step.run() : save.submit()),
  }
}

import type { ComponentType, ReactElement } from 'react'
import { create } from 'zustand'

/** What every question gets beside its own properties. `answer()` without a value means that the person backed out. */
export interface Asked<Answer> {
  answer: (value?: Answer) => void
}

export interface OpenQuestion {
  id: number
  // biome-ignore lint/suspicious/noExplicitAny: questions of all kinds stand in one list; `ask` types each of them
  Question: ComponentType<any>
  props: object
  openedAt: number
  answer: (value?: unknown) => void
}

interface Cover {
  owner: object
  view: ReactElement
}

export const useQuestions = create<{ open: OpenQuestion[]; covers: Cover[] }>(() => ({ open: [], covers: [] }))

/**
 * Lays a dialog over the page and its questions until its owner takes it away again; called anew, it shows the newer
 * view. It has no history entry: back still means what lies below.
 */
export const cover = (owner: object, view: ReactElement) =>
  useQuestions.setState(({ covers }) => ({ covers: [...covers.filter(one => one.owner !== owner), { owner, view }] }))

export const uncover = (owner: object) =>
  useQuestions.setState(now =>
    now.covers.some(one => one.owner === owner) ? { covers: now.covers.filter(one => one.owner !== owner) } : now,
  )

interface Waiting {
  value: unknown
  answered: boolean
  resolve: (value: unknown) => void
  back?: { address: string; handler: BackHandler }
}
type BackHandler = { current: (() => void) | null }
const waiting = new Map<number, Waiting>()
let lastId = 0

const shownBy = (state: unknown) => (state as { question?: number } | null)?.question ?? 0
const openFrom = (id: number) => useQuestions.getState().open.filter(question => question.id >= id)

/**
 * Opens a dialog and waits for its answer: `const reason = await ask(RejectOrder, { order })`.
 * Escape, a tap outside and the phone's back answer nothing. The dialog has a history entry of its own, so that back
 * closes it and not the page; the answer comes once that entry is gone, so that the caller may navigate at once.
 */
export function ask<Props extends object, Answer>(
  Question: ComponentType<Props & Asked<Answer>>,
  props: Omit<Props, 'answer'> & Partial<Asked<Answer>>,
): Promise<Answer | undefined> {
  // The first dialog's code may still be on its way when the second tap of two comes.
  const newest = useQuestions.getState().open.at(-1)
  if (newest?.Question === Question && performance.now() - newest.openedAt < 500) return Promise.resolve(undefined)
  return new Promise(resolve => {
    lastId = Math.max(lastId, shownBy(history.state)) + 1
    const id = lastId
    waiting.set(id, { value: undefined, answered: false, resolve: resolve as (value: unknown) => void })
    history.pushState({ ...history.state, question: id }, '')
    const answer = (value?: unknown) => {
      const one = waiting.get(id)
      if (!one || one.answered) return
      one.answered = true
      one.value = value
      // Questions that it asked itself and that are still open go with it.
      history.go(-openFrom(id).length)
    }
    useQuestions.setState(({ open }) => ({
      open: [...open, { id, Question, props, openedAt: performance.now(), answer }],
    }))
  })
}

/** For the question that has just opened: while `handler` holds a function, back calls that and closes nothing. */
export function interceptBack(handler: BackHandler) {
  const one = waiting.get(shownBy(history.state))
  if (one) one.back = { address: location.href, handler }
}

/** The browser cannot refuse a step back, so the question's history entry is put in place again. */
function staysOpen(from: number) {
  const [question, ...above] = openFrom(from)
  if (!question) return false
  const one = waiting.get(question.id)
  const onBack = one?.back?.address === location.href && one.back.handler.current
  if (!onBack || one.answered || above.length) return false
  history.pushState({ ...history.state, question: question.id }, '')
  onBack()
  return true
}

function close(from: number) {
  const gone = openFrom(from)
  if (!gone.length) return
  useQuestions.setState(({ open }) => ({ open: open.filter(({ id }) => id < from) }))
  for (const { id } of gone) {
    const one = waiting.get(id)
    waiting.delete(id)
    one?.resolve(one.value)
  }
}

if (typeof window !== 'undefined') {
  addEventListener('popstate', ({ state }) => {
    const id = shownBy(state)
    if (staysOpen(id + 1)) return
    // The way back to a page may lead over the entry of a question that was left open there, or lost in a reload. The
    // answer waits for that step too, which would undo a navigation that follows it.
    if (id && openFrom(id)[0]?.id !== id) history.back()
    else close(id + 1)
  })
  // Whoever navigates while a question is open has left it behind.
  addEventListener('pushState', () => close(shownBy(history.state) + 1))
  addEventListener('replaceState', () => close(shownBy(history.state) + 1))
}

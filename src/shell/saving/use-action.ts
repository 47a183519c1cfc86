import type { QueryKey } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { apiClient } from '@/core/http/api-client'
import { watchPage } from '@/core/routes/watch-page'
import { type PressOptions, SaveNotFound } from '@/core/saving/press'
import { isDropped } from '@/core/saving/until-answered'
import { writeMayHaveReachedServer } from '@/core/saving/write-or-confirm'
import { failureMessage, runWrite } from '@/data/query/run-write'
import { type WaitingOptions, waitWithPerson } from '@/shell/saving/waiting'
import { restSteps } from '@/ui/buttons/step-rest'
import { showSnack } from '@/ui/feedback/snack'

export interface ActionOptions<Args extends unknown[], Result> extends WaitingOptions {
  /** Said when it worked. */
  done?: string | ((result: Result, ...args: Args) => string)
  /** Runs when it worked, before what is on screen loads anew; not when the person has left the page. */
  onDone?: (result: Result, ...args: Args) => unknown
  /** Runs when it failed; without it, or when the person has left, the reason is said at the foot of the screen. */
  onFail?: (message: string, error: unknown) => unknown
  /** Stands before the reason: "تعذر إلغاء الطلب: ". */
  failed?: string
  /** For technical failures that have no sentence of their own. */
  fallback?: string
  /** For small, frequent writes: the beginnings of the only query keys that it makes stale. Without it: everything. */
  stale?: readonly QueryKey[]
  /** For forms: how a press goes on with an earlier one. */
  pressOf?: (...args: Args) => Omit<PressOptions, 'waitOut'>
}

/**
 * One thing a person does that changes something on the server, in one request or several. It ends with "done" or
 * "refused": when an answer is lost, it stays busy until it is known what the server has, or the person waits no longer.
 * Each press is a new intent, equal or not. It makes what is on screen load anew.
 *
 * A first argument that is an identifier tells rows of a list apart: `busyWith(order.id)` is true while that order is
 * being worked on, and the others can still be pressed.
 *
 *     const cancel = useAction((id: string) => ordersRepository.cancelOrder(id), { done: 'تم إلغاء الطلب' })
 */
export function useAction<Args extends unknown[], Result>(
  work: (...args: Args) => Promise<Result>,
  options: ActionOptions<Args, Result> = {},
) {
  const { done, onDone, onFail, failed = '', fallback, stale, pressOf, lookIn, isForm, onLeave } = options
  const running = useRef(new Map<unknown, { leave: () => void }>())
  const [busy, setBusy] = useState<readonly unknown[]>([])
  useEffect(() => {
    const { current } = running
    return () => {
      for (const waiting of current.values()) waiting.leave()
    }
  }, [])

  /** True when it worked and the person is still here. False when it failed, or was running already. */
  async function run(...args: Args): Promise<boolean> {
    const subject = subjectOf(args[0])
    if (running.current.has(subject)) return false
    const free = () => {
      if (running.current.get(subject) === waiting) running.current.delete(subject)
      setBusy([...running.current.keys()])
    }
    const waiting = waitWithPerson({
      lookIn,
      isForm,
      onLeave() {
        free()
        onLeave?.()
      },
    })
    running.current.set(subject, waiting)
    setBusy([...running.current.keys()])

    const isSameSession = apiClient.watchSession()
    const isSamePage = watchPage()
    const name = failed || nameOfPress()
    let isHere = false
    try {
      const press = pressOf?.(...args)
      await runWrite(() => work(...args), {
        ...press,
        stale,
        waitOut: waiting.waitOut,
        hasLeft: () => press?.hasLeft?.() || waiting.hasLeft(),
        onDone(result) {
          waiting.end()
          isHere = isSamePage() && !waiting.hasLeftSheet()
          const said = typeof done === 'function' ? done(result, ...args) : done
          // Whoever left while the answer was missing still wants to know.
          if (said && (isHere || waiting.hasLeft())) showSnack(said, { tone: 'success' })
          if (isHere) return onDone?.(result, ...args)
        },
      })
      return isHere
    } catch (error) {
      waiting.end()
      if (isDropped(error) || error instanceof SaveNotFound) return false
      // The next person on this phone hears nothing of it.
      if (!isSameSession()) return false
      // The sheet has told them where to look.
      if (waiting.hasLeftSheet() && writeMayHaveReachedServer(error)) return false
      const reason = failureMessage(error, fallback, lookIn)
      const isWaiting = isSamePage() && !waiting.hasLeftSheet()
      if (onFail && isWaiting) onFail(failed + reason, error)
      else showSnack((isWaiting ? failed : name) + reason, { tone: 'danger' })
      return false
    } finally {
      free()
      restSteps()
    }
  }

  return { run, busy: busy.length > 0, busyWith: (subject: string | number) => busy.includes(subject) }
}

/** For a reason that may be told beside the next press, which has worked: "«حفظ» في «إضافة فرع»: ". */
function nameOfPress() {
  const pressed = globalThis.document?.activeElement
  if (!pressed) return ''
  const place = pressed.closest('dialog')?.querySelector('h2') ?? document.querySelector('h1')
  const names = [pressed.closest('button'), place].map(one => one?.getAttribute('aria-label') || one?.textContent)
  const known = names.filter(Boolean).map(text => `«${text}»`)
  return known.length ? `${known.join(' في ')}: ` : ''
}

const subjectOf = (argument: unknown) =>
  typeof argument === 'string' || typeof argument === 'number' ? argument : null

import type { QueryKey } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { watchPage } from '@/core/routes/watch-page'
import { authController } from '@/data/auth/auth-controller'
import { failureMessage, runWrite } from '@/data/query/run-write'
import { showSnack } from '@/ui/feedback/snack'

export interface ActionOptions<Args extends unknown[], Result> {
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
}

/**
 * One thing a person does that changes something on the server, in one request or several. It happens once however
 * often the button is pressed, also after a lost answer or a reload, as long as the same is sent (so keep the time of the
 * press out of the body). It says how it ended, and makes what is on screen load anew.
 *
 * A first argument that is an identifier tells rows of a list apart: `busyWith(order.id)` is true while that order is
 * being worked on, and the others can still be pressed.
 *
 *     const cancel = useAction((id: string) => ordersRepository.cancelOrder(id), { done: 'تم إلغاء الطلب' })
 */
export function useAction<Args extends unknown[], Result>(
  work: (...args: Args) => Promise<Result>,
  { done, onDone, onFail, failed = '', fallback, stale }: ActionOptions<Args, Result> = {},
) {
  const running = useRef(new Set<unknown>())
  const [busy, setBusy] = useState<readonly unknown[]>([])

  /** True when it worked and the person is still here. False when it failed, or was running already. */
  async function run(...args: Args): Promise<boolean> {
    const subject = subjectOf(args[0])
    if (running.current.has(subject)) return false
    running.current.add(subject)
    setBusy([...running.current])

    const person = authController.state.user?.id
    const isSamePerson = () => authController.state.user?.id === person
    const isSamePage = watchPage()
    let isHere = false
    let note = ''
    try {
      await runWrite(() => work(...args), {
        stale,
        onLateRetry() {
          note = lateRetryNote
        },
        onDone(result) {
          isHere = isSamePerson() && isSamePage()
          if (!isHere) return
          const said = [typeof done === 'function' ? done(result, ...args) : done, note].filter(Boolean).join(' — ')
          if (said) showSnack(said, { tone: 'success' })
          return onDone?.(result, ...args)
        },
      })
      return isHere
    } catch (error) {
      // Whoever went on believes it done, so a failure follows them; the next person on this phone hears nothing of it.
      if (authController.state.user && !isSamePerson()) return false
      const message = failed + failureMessage(error, fallback)
      if (onFail && isSamePage()) onFail(message, error)
      else showSnack(message, { tone: 'danger' })
      return false
    } finally {
      running.current.delete(subject)
      setBusy([...running.current])
    }
  }

  return { run, busy: busy.length > 0, busyWith: (subject: string | number) => busy.includes(subject) }
}

/** Whoever meant it as a second, equal write must learn that there is only one. */
const lateRetryNote = 'حُسبت هذه العملية مع محاولتك السابقة التي انقطع ردها، فنُفذت مرة واحدة فقط.'

const subjectOf = (argument: unknown) =>
  typeof argument === 'string' || typeof argument === 'number' ? argument : null

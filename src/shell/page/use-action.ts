import { useRef, useState } from 'react'
import { ApiException, UserFacingError } from '@/core/http/api-exception'
import { afterWrite } from '@/data/query/query-client'
import { showSnack } from '@/ui/feedback/snack'

interface ActionOptions<Args extends unknown[], Result> {
  /** Said when it worked. */
  done?: string | ((result: Result, ...args: Args) => string)
  /** Runs when it worked, before what is on screen loads anew. */
  onDone?: (result: Result, ...args: Args) => unknown
  /** Runs when it failed; without it the reason is said at the foot of the screen. */
  onFail?: (message: string, error: unknown) => unknown
  /** For technical failures that have no sentence of their own. */
  fallback?: string
}

/**
 * One thing a person does that changes something on the server. It runs once however often the button is pressed,
 * says how it ended, and makes what is on screen load anew. A first argument that is an identifier tells rows of a list
 * apart: `busyWith(order.id)` is true while that order is being worked on, and the others can still be pressed.
 */
export function useAction<Args extends unknown[], Result>(
  work: (...args: Args) => Promise<Result>,
  { done, onDone, onFail, fallback }: ActionOptions<Args, Result> = {},
) {
  const running = useRef(new Set<unknown>())
  const [busy, setBusy] = useState<readonly unknown[]>([])

  /** True when it worked. False when it failed, or was running already. */
  async function run(...args: Args): Promise<boolean> {
    const subject = subjectOf(args[0])
    if (running.current.has(subject)) return false
    running.current.add(subject)
    setBusy([...running.current])
    try {
      const result = await work(...args)
      if (done) showSnack(typeof done === 'string' ? done : done(result, ...args), { tone: 'success' })
      await onDone?.(result, ...args)
      afterWrite()
      return true
    } catch (error) {
      // It may have been carried out and only its answer lost, or things are no longer as the page shows them: look again.
      if (error instanceof ApiException && (error.isTransientNetworkFailure || error.statusCode === 409)) afterWrite()
      const message = UserFacingError.message(error, { fallback })
      if (onFail) onFail(message, error)
      else showSnack(message, { tone: 'danger' })
      return false
    } finally {
      running.current.delete(subject)
      setBusy([...running.current])
    }
  }

  return { run, busy: busy.length > 0, busyWith: (subject: string | number) => busy.includes(subject) }
}

const subjectOf = (argument: unknown) =>
  typeof argument === 'string' || typeof argument === 'number' ? argument : null

import { useRef } from 'react'
import { useAction } from '@/shell/page/use-action'
import { showSnack } from '@/ui/feedback/snack'

interface OrderActionOptions<Args extends unknown[], Result> {
  done?: string | ((result: Result, ...args: Args) => string)
  /** Where it leads when it worked. */
  onDone?: (result: Result, ...args: Args) => unknown
  /** Stands before the reason when it failed. */
  failed?: string
}

/** As `useAction`; an outcome that comes after the person has left neither speaks to them nor leads them away. */
export function useOrderAction<Args extends unknown[], Result>(
  work: (...args: Args) => Promise<Result>,
  { done, onDone, failed = '' }: OrderActionOptions<Args, Result> = {},
) {
  // The address tells, not the view: that one stays until the next page has loaded.
  const pressedOn = useRef('')
  const isHere = () => location.pathname === pressedOn.current
  const start = (...args: Args) => {
    pressedOn.current = location.pathname
    return work(...args)
  }
  return useAction(start, {
    onDone(result, ...args) {
      if (!isHere()) return
      if (done) showSnack(typeof done === 'string' ? done : done(result, ...args), { tone: 'success' })
      return onDone?.(result, ...args)
    },
    onFail(message) {
      if (isHere()) showSnack(failed + message, { tone: 'danger' })
    },
  })
}

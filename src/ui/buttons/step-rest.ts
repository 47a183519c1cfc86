import { useLayoutEffect, useRef } from 'react'
import { create } from 'zustand'
import { afterPaint } from '@/ui/after-paint'

type Spot = Pick<MouseEvent, 'clientX' | 'clientY'>

const restTime = 600
/** Two taps that are meant for one spot fall this close together, in pixels. */
export const reach = 48

const useResting = create<Spot | 'everywhere' | null>(() => null)

let lastPress: Spot | null = null

/** What changes within this time, in milliseconds, is what the person has asked for. After it the page changes by itself. */
const outcome = 10_000
let actedAt = 0
for (const event of ['click', 'input', 'keydown']) {
  globalThis.document?.addEventListener(
    event,
    () => {
      actedAt = performance.now()
    },
    true,
  )
}

let timer: ReturnType<typeof setTimeout> | undefined
let notYetPainted: (() => void) | undefined

/** Counted from when the change can be seen, which on a cheap phone is a good while after it was made. */
function endLater() {
  clearTimeout(timer)
  notYetPainted?.()
  notYetPainted = afterPaint(() => {
    timer = setTimeout(() => useResting.setState(null, true), restTime)
  })
}

globalThis.document?.addEventListener(
  'click',
  ({ target, clientX, clientY }) => {
    lastPress = target instanceof Element && target.closest('button') ? { clientX, clientY } : null
  },
  true,
)
// Whoever has scrolled since means another button, though it lies at the same spot.
for (const event of ['wheel', 'touchmove']) {
  globalThis.document?.addEventListener(
    event,
    () => {
      lastPress = null
    },
    { capture: true, passive: true },
  )
}

/**
 * To be called when something that was pressed has ended. Another step may now stand under the finger, and a second tap
 * there must not take it. Only that spot rests, so whoever goes on elsewhere is not held up. When rows have moved by
 * themselves, every first tap may hit the wrong one: then `everywhere`.
 */
export function restSteps(where: Spot | 'everywhere' | null = lastPress) {
  if (!where) return
  useResting.setState(where, true)
  endLater()
}

/** Where a button was pressed last, if the last press was one of a button. */
export const spotOfLastPress = () => lastPress

/** Keys press whatever has the focus, so `detail`, which they leave at zero, counts as the same spot. */
export function isStrayPress({ clientX, clientY, detail }: Spot & Pick<MouseEvent, 'detail'>) {
  const spot = useResting.getState()
  if (spot === null) return false
  if (spot === 'everywhere' || !detail) return true
  return Math.hypot(clientX - spot.clientX, clientY - spot.clientY) < reach
}

/**
 * For a button that changes something on the server: whenever it has ended its work, offers another step or has gone,
 * the steps rest. True while they do. When others have taken the step, the next one would lie under any finger.
 */
export function useStepRest(acts: boolean, busy: boolean | undefined, label: unknown) {
  const offered = typeof label === 'string' ? label : ''
  const last = useRef(offered)
  // biome-ignore lint/correctness/useExhaustiveDependencies: cleaned up whenever one of these changes
  useLayoutEffect(() => {
    const isOther = last.current !== offered
    last.current = offered
    if (acts && isOther && performance.now() - actedAt > outcome) restSteps('everywhere')
    return acts ? () => restSteps() : undefined
  }, [acts, busy, offered])
  return useResting(spot => acts && spot !== null)
}

import { create } from 'zustand'

const restTime = 600

let timer: ReturnType<typeof setTimeout> | undefined

/** True while the buttons that move a record one step on take no presses. */
export const useStepsResting = create(() => false)

/**
 * To be called when a step's outcome shows, however long the line took. The next step's button, or another record's,
 * now stands under the finger, and a tap that was meant for the old one must not press it.
 */
export function restSteps() {
  useStepsResting.setState(true)
  clearTimeout(timer)
  timer = setTimeout(() => useStepsResting.setState(false), restTime)
}

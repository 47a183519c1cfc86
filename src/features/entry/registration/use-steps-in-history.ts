import { useEffect, useLayoutEffect } from 'react'
import { useStore } from 'zustand'
import type { RegistrationStep } from './registration-draft'
import type { RegistrationFlow } from './registration-flow'

const steps: RegistrationStep[] = ['details', 'code', 'documents']

/** How many steps lie before this one; -1 while there is nothing to go back through. */
const depthOf = ({ ready, step }: RegistrationFlow['state']) => (ready ? steps.indexOf(step) : -1)
const entryDepth = () => (history.state as { formDepth?: number } | null)?.formDepth ?? 0

/** Leads to the entry of this step: back if it is there, else by adding what is missing. */
function matchHistory(depth: number) {
  const now = entryDepth()
  if (depth < now) history.go(depth - now)
  for (let next = now + 1; next <= depth; next += 1) history.pushState({ ...history.state, formDepth: next }, '')
}

/**
 * Each step has an entry of its own in the browser's history, under the page's one address: the phone's back leads
 * through the steps before it leaves the page. True while there is a step to go back to.
 */
export function useStepsInHistory(flow: RegistrationFlow) {
  const depth = useStore(flow.store, depthOf)

  // Before the step can be seen, or a quick back would still leave the page.
  useLayoutEffect(() => {
    if (depth >= 0) matchHistory(depth)
  }, [depth])

  useEffect(() => {
    const follow = () => {
      const step = steps[entryDepth()]
      if (step && entryDepth() < depthOf(flow.state)) flow.backTo(step)
      // The step stays while something is being sent, and nobody gets forward without its button.
      if (depthOf(flow.state) >= 0) matchHistory(depthOf(flow.state))
    }
    addEventListener('popstate', follow)
    return () => removeEventListener('popstate', follow)
  }, [flow])

  return depth > 0
}

import { hasJustReturned, realtimeClient } from '@/core/realtime/realtime-client'
import { appLifecycle } from '@/platform/lifecycle'

/** After a restart of the server the channel is back on all phones at once, and each has missed something. */
const catchUpWithin = 10_000

const longestPause = 30_000

/**
 * A driver's position comes every few seconds, under whatever name the server gives it, and changes little that pages show.
 * So an event that keeps coming waits longer each time, and one that has been quiet for a while reloads at once.
 */
function eased(reload: () => unknown) {
  const seen = new Map<string, { at: number; pause: number }>()
  let reloadedAt = Number.NEGATIVE_INFINITY
  let due = Number.POSITIVE_INFINITY
  let timer: ReturnType<typeof setTimeout> | undefined
  function run() {
    due = Number.POSITIVE_INFINITY
    reloadedAt = performance.now()
    reload()
  }
  function onEvent(name: string) {
    const now = performance.now()
    const before = seen.get(name)
    const isRare = !before || now - before.at > 2 * longestPause
    const pause = isRare ? 0 : Math.min(longestPause, before.pause * 2 || 2000)
    seen.set(name, { at: now, pause })
    const wanted = Math.max(now, reloadedAt + pause)
    if (wanted >= due) return
    due = wanted
    clearTimeout(timer)
    timer = setTimeout(run, due - now)
  }
  return { onEvent, stop: () => clearTimeout(timer) }
}

/**
 * Reloads at the named live events, and when the channel opens or, a little later, is back, since events until then were
 * missed. A hidden app asks for nothing and catches up when the person returns. Returns the way to stop.
 */
export function reloadOnEvents(prefixes: readonly string[], reload: () => unknown) {
  let missed = false
  let last = realtimeClient.state
  let timer: ReturnType<typeof setTimeout> | undefined
  const reloadInSight = () => {
    missed = !appLifecycle.visible
    if (!missed) reload()
  }
  const others = eased(reloadInSight)
  const stops = [
    realtimeClient.events.subscribe(({ name }) => {
      if (prefixes.some(prefix => prefix && name.startsWith(prefix))) reloadInSight()
      else if (prefixes.includes('')) others.onEvent(name)
    }),
    others.stop,
    realtimeClient.states.subscribe(state => {
      clearTimeout(timer)
      if (state === 'connected' && last === 'reconnecting' && !hasJustReturned()) {
        timer = setTimeout(reloadInSight, Math.random() * catchUpWithin)
      } else if (state === 'connected') reloadInSight()
      last = state
    }),
    appLifecycle.onResume(() => missed && reloadInSight()),
    () => clearTimeout(timer),
  ]
  return () => {
    for (const stop of stops) stop()
  }
}

import { hasJustReturned, realtimeClient } from '@/core/realtime/realtime-client'
import { appLifecycle } from '@/platform/lifecycle'

/** After a restart of the server the channel is back on all phones at once, and each has missed something. */
const catchUpWithin = 10_000

/**
 * A driver's position comes every few seconds, under whatever name the server gives it, and changes little that pages show.
 * So after a reload the next one comes no earlier than this, and no news waits longer.
 */
const pause = 10_000

function eased(reload: () => unknown) {
  let reloadedAt = Number.NEGATIVE_INFINITY
  let timer: ReturnType<typeof setTimeout> | undefined
  function run() {
    timer = undefined
    reloadedAt = performance.now()
    reload()
  }
  return {
    onEvent() {
      timer ??= setTimeout(run, Math.max(0, reloadedAt + pause - performance.now()))
    },
    stop: () => clearTimeout(timer),
  }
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
      else if (prefixes.includes('')) others.onEvent()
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

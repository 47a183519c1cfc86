import { realtimeClient } from '@/core/realtime/realtime-client'
import { appLifecycle } from '@/platform/lifecycle'

/**
 * Reloads at the named live events, and when the channel opens or is back, since events until then were missed. A hidden
 * app asks for nothing and catches up when the person returns. Returns the way to stop.
 */
export function reloadOnEvents(prefixes: readonly string[], reload: () => unknown) {
  let missed = false
  let wasBroken = realtimeClient.state !== 'connected'
  const reloadInSight = () => {
    missed = !appLifecycle.visible
    if (!missed) reload()
  }
  const stops = [
    realtimeClient.events.subscribe(({ name }) => prefixes.some(prefix => name.startsWith(prefix)) && reloadInSight()),
    realtimeClient.states.subscribe(state => {
      if (state === 'connected' && wasBroken) reloadInSight()
      wasBroken = state !== 'connected'
    }),
    appLifecycle.onResume(() => missed && reloadInSight()),
  ]
  return () => {
    for (const stop of stops) stop()
  }
}

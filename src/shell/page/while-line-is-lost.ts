import { appLifecycle } from '@/platform/lifecycle'

const seconds = 1000
const longest = 60 * seconds

/**
 * Calls `look` whenever the line may be back: a moment after the browser says so or the person returns, and, since a
 * browser often notices nothing, after pauses that grow. A whole town gets its line back in the same second, so no two
 * phones wait equally long. Returns the way to stop.
 */
export function whileLineIsLost(look: () => unknown) {
  let pause = 4 * seconds
  let timer: ReturnType<typeof setTimeout>
  const lookIn = (delay: number) => {
    clearTimeout(timer)
    timer = setTimeout(
      () => {
        if (appLifecycle.visible) look()
        pause = Math.min(2 * pause, longest)
        lookIn(pause)
      },
      delay * (0.5 + Math.random()),
    )
  }
  const stops = [
    appLifecycle.onOnlineChange(online => online && lookIn(1.5 * seconds)),
    appLifecycle.onResume(() => lookIn(seconds)),
    () => clearTimeout(timer),
  ]
  lookIn(pause)
  return () => {
    for (const stop of stops) stop()
  }
}

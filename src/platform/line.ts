import { appLifecycle } from './lifecycle'

const seconds = 1000
const longest = 60 * seconds

/** After a restart of the server all phones begin to wait in the same moment. So no two of them wait equally long. */
export const uneven = (time: number) => time * (0.5 + Math.random())

/**
 * Calls `look` whenever the line may be back: a moment after the browser says so or the person returns, and, since a
 * browser often notices nothing, after pauses that grow. Returns the way to stop.
 */
export function whileLineIsLost(look: () => unknown) {
  let pause = 4 * seconds
  let timer: ReturnType<typeof setTimeout>
  const lookIn = (delay: number) => {
    clearTimeout(timer)
    timer = setTimeout(() => {
      pause = Math.min(2 * pause, longest)
      lookIn(pause)
      if (appLifecycle.visible) look()
    }, uneven(delay))
  }
  const stops = [
    // A whole town gets its line back at once.
    appLifecycle.onOnline(() => lookIn(4 * seconds)),
    appLifecycle.onResume(() => lookIn(seconds)),
    () => clearTimeout(timer),
  ]
  lookIn(pause)
  return () => {
    for (const stop of stops) stop()
  }
}

/** Ends as soon as `whileLineIsLost` would look. */
export const untilLineMayBeBack = () =>
  new Promise<void>(done => {
    const stop = whileLineIsLost(() => {
      stop()
      done()
    })
  })

/**
 * For what somebody waits for: ends after at most this time, and within three seconds when the browser says that the line
 * is back.
 */
export const shortPause = (time: number) =>
  new Promise<void>(done => {
    const end = () => {
      stop()
      for (const timer of timers) clearTimeout(timer)
      done()
    }
    const timers = [setTimeout(end, time * (0.5 + Math.random() / 2))]
    const stop = appLifecycle.onOnline(() => timers.push(setTimeout(end, 3 * seconds * Math.random())))
  })

/** A file of the app that did not come: there is no line, or a new release has replaced it. */
export const isMissingFile = (error: unknown) =>
  /dynamically imported module|module script failed|preload CSS|Importing a module/i.test(String(error))

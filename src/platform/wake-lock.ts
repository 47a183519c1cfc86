import { appLifecycle } from './lifecycle'

/** Keeps the screen on until the returned function is called. A device that cannot, or saves its battery, lets it go dark. */
export function keepScreenAwake(): () => void {
  const request = () => globalThis.navigator?.wakeLock?.request('screen').catch(() => undefined)
  let lock = request()
  // The browser lets go of the lock whenever the app is out of sight.
  const stopAsking = appLifecycle.onResume(() => {
    lock = request()
  })
  return () => {
    stopAsking()
    void lock?.then(held => held?.release())
  }
}

import { test, vi } from 'vitest'

/** Time that passes only when a story says so. */
export const clock = {
  now: 0,
  /** By how much the phone's own clock is wrong. */
  shift: 0,
  /** Counts how often the page was loaded. */
  page: 0,
  timers: new Map<number, { at: number; run: () => void }>(),
  last: 0,

  set(run: () => void, time = 0) {
    clock.timers.set(++clock.last, { at: clock.now + time, run })
    return clock.last
  },
  wait: (time: number) => new Promise<void>(done => clock.set(done, time)),

  async pass(time: number) {
    const end = clock.now + time
    for (;;) {
      // Lets everything run that waits for no timer.
      await new Promise(setImmediate)
      const [next] = [...clock.timers].filter(([, { at }]) => at <= end).sort(([, one], [, other]) => one.at - other.at)
      if (!next) break
      clock.timers.delete(next[0])
      clock.now = Math.max(clock.now, next[1].at)
      next[1].run()
    }
    clock.now = end
  },

  /** Nothing that a page has begun goes on once it has been loaded anew. */
  onThisPage<Args extends unknown[]>(go: (...args: Args) => void) {
    const { page } = clock
    return (...args: Args) => {
      if (page === clock.page) go(...args)
    }
  },
}

const { setTimeout, clearTimeout } = globalThis

/** Gives the app this time for one story; Vitest itself needs the real one. */
export async function inOwnTime(story: () => Promise<void>) {
  const date = vi.spyOn(Date, 'now').mockImplementation(() => clock.now + clock.shift)
  const running = vi.spyOn(performance, 'now').mockImplementation(() => clock.now)
  // The same chances every time, so that a story can be told again.
  let chance = 1
  const random = vi.spyOn(Math, 'random').mockImplementation(() => {
    chance = (chance * 16_807) % 2_147_483_647
    return chance / 2_147_483_647
  })
  Object.assign(globalThis, {
    setTimeout: (run: () => void, time?: number) => clock.set(clock.onThisPage(run), time),
    clearTimeout: (timer: number) => clock.timers.delete(timer),
  })
  await story().finally(() => {
    date.mockRestore()
    running.mockRestore()
    random.mockRestore()
    Object.assign(globalThis, { setTimeout, clearTimeout })
  })
}

export const story = (name: string, tell: () => Promise<void>) => test(name, () => inOwnTime(tell))

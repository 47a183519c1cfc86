export type Moment = readonly [clock: number, running: number]

/** Now, to measure from within one run of the page. */
export const moment = (): Moment => [Date.now(), performance.now()]

/** The milliseconds since. A phone's clock may be set back meanwhile, and `performance.now()` rests while the phone sleeps. */
export const since = ([clock, running]: Moment) => Math.max(Date.now() - clock, performance.now() - running)

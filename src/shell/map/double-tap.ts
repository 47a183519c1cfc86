/** A tap on the map chooses a point once it can no longer be the first half of a double tap, in milliseconds. */
export const doubleTap = 250

let lastTap: Promise<unknown> = Promise.resolve()

export function noteTap() {
  lastTap = new Promise(done => setTimeout(done, doubleTap + 50))
}

/** For a button beside the map: whoever taps and presses it at once means the tapped point. */
export const tapsCounted = () => lastTap

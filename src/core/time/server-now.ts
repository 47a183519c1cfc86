/** What has to be added to this phone's clock. */
let missing = 0

/**
 * Given the `Date` of a reply that has only just come. A difference of seconds may be the line's, and must not move the
 * time with every reply: lists would sort all their rows anew.
 */
export function noteServerTime(date: string | null) {
  const difference = Date.parse(date ?? '') - Date.now()
  if (Math.abs(difference - missing) > 20_000) missing = Math.abs(difference) > 20_000 ? difference : 0
}

/** For what the server decides too, such as whether something is over: many a phone's clock is wrong by hours or days. */
export const serverNow = () => new Date(atServer(Date.now()))

/** The server's time, in milliseconds, when this phone's clock says `phone`. */
export const atServer = (phone: number) => phone + missing

let lastStamp = 0

/**
 * Names one message to the server, and grows with each. A second try of it goes under the same stamp, as
 * `clientMessageId` or as the idempotency key: equal content alone does not make one, since people say "نعم" many times.
 */
export function newMessageStamp() {
  lastStamp = Math.max(lastStamp + 1, Date.now() * 1000)
  return String(lastStamp)
}

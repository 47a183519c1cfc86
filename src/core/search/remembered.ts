/** `of`, worked out once for each text: thousands of rows share a few statuses, names and places. */
export function remembered<Result>(of: (text: string) => Result) {
  const known = new Map<string, Result>()
  return (text: string) => {
    if (!known.has(text)) known.set(text, of(text))
    return known.get(text) as Result
  }
}

export const hasArabic = (text: string) => /\p{Script=Arabic}/u.test(text)

// Latin letters and digits with the signs between them. A time before "ص" or "م" stays with that letter.
const word = String.raw`[A-Za-z\d](?:[\w.,:/@+*=?&%#'-]*[A-Za-z\d])?`
const latinRun = new RegExp(String.raw`(?:(?:^|\s)[-+#])?${word}(?: (?!\d+:\d\d [صم](?!\p{L}))${word})*`, 'gu')

/** Numbers that only follow each other ("لاندكروزر 200 2018") read in the sentence's order; a phone's groups do not. */
const readsAsOne = (run: string) => /[^\d., ]/.test(run) || /^\d{3} \d{3} \d{3}$/.test(run)

/** An Arabic sentence in pieces: the odd ones read from left to right (codes, dates, phones, "4500 YER"). */
export function splitByDirection(text: string) {
  const pieces: string[] = []
  let from = 0
  for (const { 0: found, index } of text.matchAll(latinRun)) {
    const run = found.trimStart()
    if (!readsAsOne(run)) continue
    const end = index + found.length
    pieces.push(text.slice(from, end - run.length), run)
    from = end
  }
  return [...pieces, text.slice(from)]
}

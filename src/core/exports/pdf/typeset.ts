import bidiFactory, { type EmbeddingLevels } from 'bidi-js'

const bidi = bidiFactory()

const arabic = /\p{Script=Arabic}/u
const arabicLetter = /(?=\p{L})\p{Script=Arabic}/u
const isolates = /[\u2066\u2069]/g

const word = '[\\p{Script=Latin}\\p{Nd}]+'
const joint = '[ .,:/_+*×@&#–-]'
/** A date, phone, part number, signed amount or Latin name: it keeps its order inside Arabic text. */
const leftToRightRun = new RegExp(`[+#-]?${word}(?:${joint}{1,3}${word}| ?\\(${word}(?:${joint}${word})*\\))*%?`, 'gu')

/** After a letter a sign is a dash, which stays with the Arabic text. */
function isolateRun(run: string, at: number, text: string) {
  const dash = /[\p{L}\p{N}]$/u.test(text.slice(0, at)) ? /^[+#-]?/.exec(run)?.[0] : ''
  return `${dash}\u2066${run.slice(dash?.length)}\u2069`
}

type Measure = (text: string) => number

/**
 * Breaks a text into lines no wider than `width`. Each line is its pieces (words and spaces) from left to right, as
 * the font engine wants them: it joins Arabic letters, but knows nothing of the order of words.
 */
export function typeset(text: string, width: number, maxLines: number, measure: Measure): string[][] {
  const visible: Measure = part => measure(part.replace(isolates, ''))
  const lines = text.split('\n').flatMap(typed => {
    const isArabic = arabicLetter.test(typed)
    const paragraph = isArabic ? typed.replace(leftToRightRun, isolateRun) : typed
    const levels = bidi.getEmbeddingLevels(paragraph, isArabic ? 'rtl' : 'ltr')
    return wrap(paragraph, width, visible).map(([start, end]) => ({ paragraph, levels, start, end, isArabic }))
  })
  return lines.slice(0, maxLines).map(({ paragraph, levels, start, end, isArabic }, index) => {
    if (index < maxLines - 1 || lines.length === maxLines) return piecesOf(paragraph, levels, start, end)
    const shortened = start + fittingLength(paragraph.slice(start, end), width - measure('…'), visible)
    const pieces = piecesOf(paragraph, levels, start, shortened)
    return isArabic ? ['…', ...pieces] : [...pieces, '…']
  })
}

/** Where each line starts and ends. Lines break at spaces, and inside a word that is wider than a line. */
function wrap(paragraph: string, width: number, measure: Measure) {
  const lines: [start: number, end: number][] = []
  let start = 0
  let end = 0
  let used = 0
  for (const { 0: word, index } of paragraph.matchAll(/[^ ]+/g)) {
    const needed = measure(' ') + measure(word)
    if (end > start && used + needed <= width) used += needed
    else {
      if (end > start) lines.push([start, end])
      start = index
      let rest = word
      while (rest.length > 1 && measure(rest) > width) {
        const length = Math.max(1, fittingLength(rest, width, measure))
        lines.push([start, start + length])
        start += length
        rest = rest.slice(length)
      }
      used = measure(rest)
    }
    end = index + word.length
  }
  lines.push([start, end])
  return lines
}

function fittingLength(text: string, width: number, measure: Measure) {
  let length = 0
  while (length < text.length && measure(text.slice(0, length + 1)) <= width) length += 1
  return length
}

function piecesOf(paragraph: string, embedding: EmbeddingLevels, start: number, end: number) {
  if (end <= start) return []
  const order = Array.from({ length: end - start }, (_, offset) => start + offset)
  for (const [from = 0, to = 0] of bidi.getReorderSegments(paragraph, embedding, start, end - 1)) {
    order.splice(from - start, to - from + 1, ...order.slice(from - start, to - start + 1).reverse())
  }

  const runs: { level: number; shown: string[] }[] = []
  for (const index of order) {
    const sign = paragraph.charAt(index)
    if (sign === '\u2066' || sign === '\u2069') continue
    const level = embedding.levels[index] ?? 0
    const shown = (level % 2 && bidi.getMirroredCharacter(sign)) || sign
    const run = runs.at(-1)
    if (run?.level === level && sign !== ' ' && run.shown[0] !== ' ') run.shown.push(shown)
    else runs.push({ level, shown: [shown] })
  }
  // The font engine turns round whatever holds Arabic script, Arabic digits too.
  return runs.map(({ shown }) => (arabic.test(shown.join('')) ? shown.reverse() : shown).join(''))
}

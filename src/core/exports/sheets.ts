export type SheetCell = string | number | null | undefined
/** The first row holds the titles. Rows may differ in length, and an empty one is an empty line. */
export type SheetRows = readonly (readonly SheetCell[])[]

const byteOrderMark = '\uFEFF'

/** For the clipboard: a spreadsheet parts what is pasted at tabs, never at commas. A file is `toCsv`. */
export const pastedText = (rows: SheetRows) => quotedText(rows, '\t')

const quotedText = (rows: SheetRows, separator: string) =>
  rows.map(row => row.map(cell => `"${plainCell(cell).replaceAll('"', '""')}"`).join(separator)).join('\n')

/** Quotes alone keep no code: only as the result of a formula it stays what it is. */
const plainCell = (cell: SheetCell) => (isCode(cell) ? `="${cell}"` : cellText(cell))

/** A CSV file. It starts with the byte-order mark, without which spreadsheet programs misread Arabic. */
export function toCsv(rows: SheetRows, { finalLineFeed = false } = {}) {
  return new TextEncoder().encode(byteOrderMark + quotedText(rows, ',') + (finalLineFeed ? '\n' : ''))
}

/**
 * An ".xls" file: an HTML table, which spreadsheet programs open as a sheet. `opening` is the markup up to and with
 * the table's start tag, a line an entry; a text that is put into it goes through `escapeHtml`.
 *
 *     toXls(rows, { opening: ['<html><head><meta charset="UTF-8"></head><body>', `<h2>${escapeHtml(title)}</h2><table>`] })
 */
export function toXls(rows: SheetRows, { opening, marked = true }: { opening: readonly string[]; marked?: boolean }) {
  const body = rows.flatMap((row, index) => ['<tr>', ...row.map(cell => xlsCell(index ? 'td' : 'th', cell)), '</tr>'])
  const lines = [...opening, ...body, '</table></body></html>']
  return new TextEncoder().encode(`${marked ? byteOrderMark : ''}${lines.join('\n')}\n`)
}

const references = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;', '/': '&#47;' }

export const escapeHtml = (text: string) =>
  text.replace(/[&<>"'/]/g, sign => references[sign as keyof typeof references])

/** A phone, barcode or part number that would be read as a number or a day: +967771000001, 0986, 12E5, 10-12. */
const isCode = (cell: SheetCell) =>
  typeof cell === 'string' && /^(\+\d{7,}|0\d+|\d{12,}|\d+E\d+|\d{1,2}([-/]\d{1,4}){1,2})$/i.test(cell)

function xlsCell(tag: 'th' | 'td', cell: SheetCell) {
  // Each of the two is read by other programs.
  const asText = isCode(cell) ? ` style="mso-number-format:'\\@'" sdnum="0;0;@"` : ''
  return `<${tag}${asText}>${escapeHtml(cellText(cell))}</${tag}>`
}

/** Names are typed by strangers: one that a spreadsheet would run as a formula gets an apostrophe. Amounts stay. */
function cellText(cell: SheetCell) {
  if (typeof cell !== 'string') return String(cell ?? '')
  const isAmountOrDash = /^[+-][\d.,]*%?$/.test(cell)
  return /^([\t\r]|\s*[=+\-@])/.test(cell) && !isAmountOrDash ? `'${cell}` : cell
}

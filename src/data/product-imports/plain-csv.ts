function read(bytes: Uint8Array) {
  const textIn = (encoding: string) => new TextDecoder(encoding).decode(bytes)
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return { text: textIn('utf-16le'), isUtf8: false }
  const text = textIn('utf-8')
  // Of Windows' Arabic letters hardly one would be left. A program that cuts long names breaks one here and there.
  const isUtf8 = text.split('\uFFFD').length <= text.split(/[\u0600-\u06FF]/).length
  return { text: isUtf8 ? text : textIn('windows-1256'), isUtf8 }
}

/**
 * An Arabic Excel saves "CSV" in Windows' Arabic letters and with semicolons, and "Unicode text" with tabs. Read as
 * UTF-8 with commas, the names would become "????", so these leave as its "CSV UTF-8", with a cell of several lines as
 * one. A file that is so already, or no text at all, leaves as it came.
 */
export function plainCsv(bytes: Uint8Array<ArrayBuffer>) {
  const { text, isUtf8 } = read(bytes)
  // Only spreadsheets know this line; for others it would be the one that names the columns.
  const [told = ''] = /^sep=.\r?\n/i.exec(text) ?? []
  const table = text.slice(told.length)
  const [, separator = ','] = /^(?:"[^"]*"|[^",;\t\r\n])*([,;\t])/.exec(table) ?? []
  if (text.includes('\0') || (isUtf8 && !told && separator === ',')) return bytes

  const cells = new RegExp(`("[^"]*(?:""[^"]*)*"|[^${separator}\r\n]*)(${separator}|\r?\n|$)`, 'g')
  const withCommas = table.replace(cells, (_, typed: string, end: string) => {
    const cell = typed.replace(/\r?\n/g, ' ')
    const isOpen = /[",]/.test(cell) && !cell.startsWith('"')
    return (isOpen ? `"${cell.replaceAll('"', '""')}"` : cell) + (end === separator ? ',' : end)
  })
  return new TextEncoder().encode(`\uFEFF${withCommas}`)
}

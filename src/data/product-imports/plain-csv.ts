function textOf(bytes: Uint8Array) {
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('windows-1256').decode(bytes)
  }
}

/**
 * An Arabic Excel saves "CSV" in Windows' Arabic letters and with semicolons, and "Unicode text" with tabs. Read as
 * UTF-8 with commas, the names would become "????". A cell of several lines becomes one. What is no text stays as it is.
 */
export function plainCsv(bytes: Uint8Array<ArrayBuffer>) {
  const text = textOf(bytes)
  if (text.includes('\0')) return bytes
  const [head = ''] = text.split('\n', 1)
  const separator = head.includes(',') ? ',' : head.includes('\t') ? '\t' : ';'
  const cells = new RegExp(`("(?:[^"]|"")*"|[^${separator}\r\n]*)(${separator}|\r?\n|$)`, 'g')
  const withCommas = text.replace(cells, (_, typed: string, end: string) => {
    const cell = typed.replace(/\r?\n/g, ' ')
    const isOpen = cell.includes(',') && !cell.startsWith('"')
    return (isOpen ? `"${cell.replaceAll('"', '""')}"` : cell) + (end === separator ? ',' : end)
  })
  return new TextEncoder().encode(withCommas)
}

import { readFile } from 'node:fs/promises'
import type { Locator } from '@playwright/test'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'

/**
 * Presses a button and catches the file that it saves.
 *
 *     const file = await download(page.getByRole('button', { name: 'تصدير CSV' }))
 *     expect(csvRows(file.bytes)[0]).toEqual(['المنتج', 'الكمية'])
 */
export async function download(button: Locator) {
  const [file] = await Promise.all([button.page().waitForEvent('download'), button.click()])
  return { name: file.suggestedFilename(), bytes: new Uint8Array(await readFile(await file.path())) }
}

export function csvRows(bytes: Uint8Array) {
  const rows: string[][] = [[]]
  for (const [token, cell] of new TextDecoder()
    .decode(bytes)
    .trimEnd()
    .matchAll(/"((?:[^"]|"")*)"|\n/g)) {
    if (token === '\n') rows.push([])
    else rows.at(-1)?.push((cell ?? '').replaceAll('""', '"'))
  }
  return rows
}

const signs: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', '#39': "'", '#47': '/' }

export function xlsRows(bytes: Uint8Array) {
  return Array.from(new TextDecoder().decode(bytes).matchAll(/<tr>(.*?)<\/tr>/gs), ([, row = '']) =>
    Array.from(row.matchAll(/<t[hd][^>]*>(.*?)<\/t[hd]>/gs), ([, cell = '']) =>
      cell.replace(/&([#\w]+);/g, (reference, name) => signs[name] ?? reference),
    ),
  )
}

/**
 * The text of each page. Reading back gives "لا" as "ال", turns brackets round, and is not to be trusted about the
 * order of Arabic and Latin words in one line: look for other words, and for numbers by themselves.
 */
export async function pdfPages(bytes: Uint8Array) {
  const pdf = await getDocument({ data: bytes.slice() }).promise
  const pages: string[] = []
  for (let number = 1; number <= pdf.numPages; number += 1) {
    const { items } = await (await pdf.getPage(number)).getTextContent()
    pages.push(
      items
        .map(item => ('str' in item ? item.str : ''))
        .join(' ')
        .replace(/\s+/g, ' '),
    )
  }
  await pdf.destroy()
  return pages
}

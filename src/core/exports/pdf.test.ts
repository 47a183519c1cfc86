import { readFileSync } from 'node:fs'
import { afterEach, expect, test, vi } from 'vitest'
import { sampleInvoice, sampleLongTable, sampleReport } from '../../../gallery/sample-documents'
import { pdfPages } from '../../../journeys/downloads'
import { loadMerchantArabicPdfFont } from './pdf/arabic-font'
import { typeset } from './pdf/typeset'
import { writePdf } from './pdf/write-pdf'
import type { PdfDocument } from './pdf-document'

const regular = readFileSync('node_modules/@expo-google-fonts/tajawal/400Regular/Tajawal_400Regular.ttf')
const pagesOf = async (document: PdfDocument) => pdfPages(await writePdf(document, { regular, bold: regular }))

/** The words of each line from left to right, with every sign 1 wide. */
const set = (text: string, width = 99, maxLines = 9) =>
  typeset(text, width, maxLines, part => part.length).map(line => line.filter(piece => piece !== ' '))

afterEach(() => vi.unstubAllGlobals())

test.each([
  ['تاريخ 05-03-2025 14:07', ['05-03-2025', '14:07', 'تاريخ']],
  ['هاتف +967 771 000', ['+967', '771', '000', 'هاتف']],
  ['فرق -2 قطعة', ['قطعة', '-2', 'فرق']],
  ['فلتر 90915-YZZE1 خصم 15%', ['15%', 'خصم', '90915-YZZE1', 'فلتر']],
  ['زيت (أصلي) Mobil (USA)', ['Mobil', '(USA)', ')أصلي(', 'زيت']],
  ['-2', ['-2']],
])('"%s" keeps its order', (text, words) => expect(set(text)).toEqual([words]))

test('lines wrap in reading order, overlong words are cut, and too many lines end in an ellipsis', () => {
  expect(set('واحد اثنان ثلاثة\nأربعة', 10)).toEqual([['اثنان', 'واحد'], ['ثلاثة'], ['أربعة']])
  expect(set('ABCDEFGHIJ K', 4)).toEqual([['ABCD'], ['EFGH'], ['IJ', 'K']])
  expect(set('واحد اثنان ثلاثة', 5, 2)).toEqual([['واحد'], ['…', 'اثنا']])
})

test('a long table loses no row, and every page has the head, the titles and its number', async () => {
  const pages = await pagesOf({ ...sampleLongTable(90), english: true })
  expect(pages.length).toBeGreaterThan(2)
  for (const [index, page] of pages.entries()) {
    for (const text of ['الحركات', 'المنتج', `Page ${index + 1} of ${pages.length}`]) expect(page).toContain(text)
  }
  expect(pages.join(' ').match(/SKU-\d+/g)).toEqual(Array.from({ length: 90 }, (_, index) => `SKU-${index + 1}`))
}, 30_000)

test('a heading never ends a page, and a row may be longer than the titles', async () => {
  const blocks = Array.from({ length: 30 }, (_, index): PdfDocument['blocks'] => [
    { kind: 'heading', text: `H${index}.` },
    { kind: 'table', columns: ['a'], rows: [['b', `R${index}.`]] },
  ]).flat()
  const pages = await pagesOf({ title: '', head: { title: 'BAND', firstPageOnly: true }, blocks })
  for (const page of pages) expect(page.match(/(?<=H)\d+\./g)).toEqual(page.match(/(?<=R)\d+\./g))
  expect(pages.filter(page => page.includes('BAND'))).toHaveLength(1)
})

test('every kind of block is printed', async () => {
  const text = [...(await pagesOf(sampleInvoice)), ...(await pagesOf(sampleReport))].join(' ')
  for (const word of ['مدفوع', 'ORD-1042', '24512.50', 'عدن', '-2.5%', 'ألف', 'بيانات', 'سارة'])
    expect(text).toContain(word)
}, 30_000)

test('the start page in place of a missing font is no font', async () => {
  vi.stubGlobal('fetch', async (url: string) => new Response(url.includes('Bold') ? '<!doctype html>' : regular))
  const font = await loadMerchantArabicPdfFont()
  expect(font.bold).toBe(font.regular)

  vi.stubGlobal('fetch', async () => new Response('<!doctype html>'))
  await expect(loadMerchantArabicPdfFont()).rejects.toThrow('تعذر تصدير PDF العربي')
})

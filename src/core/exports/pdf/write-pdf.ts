import PDFDocument from 'pdfkit'
import { toBytes } from 'pdfkit/output'
import type { PdfDocument } from '../pdf-document'
import type { PdfFont } from './arabic-font'
import { stripsOf, withoutGaps } from './blocks'
import { drawFooter, footerHeight, headBand } from './page-frame'
import { Pen, type Strip } from './pen'

const a4 = { short: 595.28, long: 841.89 }
const margin = 22

/** Lays the blocks out over A4 pages. Pages call `toPdf`, which runs this in a worker. */
export async function writePdf(document: PdfDocument, font: PdfFont) {
  const { title, author = 'برنتوفا', creator = 'Brintova', landscape, english } = document
  const pdf = new PDFDocument({
    font: '',
    bufferPages: true,
    autoFirstPage: false,
    lang: english ? 'en' : 'ar',
    info: { Title: title, Author: author, Creator: creator },
  })
  const bytes = toBytes(pdf)
  pdf.registerFont('regular', font.regular).registerFont('bold', font.bold)

  const [width, height] = landscape ? [a4.long, a4.short] : [a4.short, a4.long]
  const pen = new Pen(pdf, margin, width - 2 * margin, !english)
  const head = headBand(pen, document.head)
  const footerTop = height - margin - footerHeight(document)
  let pages = 0
  let y = 0

  function place(strip: Strip) {
    strip.draw(y)
    y += strip.height
  }

  function openPage() {
    pdf.addPage({ size: [width, height], margin: 0 })
    pages += 1
    y = margin
    if (pages > 1 && document.head.firstPageOnly) return
    place(head)
    y += 10
  }

  openPage()
  const strips = withoutGaps(document.blocks).flatMap(block => stripsOf(pen, block))
  strips.forEach((strip, index) => {
    if (index > 0 && y + roomNeeded(strips, index) > footerTop - 6) {
      openPage()
      if (strip.repeats) place(strip.repeats)
    } else if (index > 0) y += strip.gap ?? 0
    place(strip)
  })

  for (let page = 1; page <= pages; page += 1) {
    pdf.switchToPage(page - 1)
    drawFooter(pen, document, footerTop, page, pages)
  }
  pdf.end()
  return bytes
}

/** With all that must stay on its page. */
function roomNeeded(strips: Strip[], index: number): number {
  const strip = strips[index]
  return strip ? (strip.gap ?? 0) + strip.height + (strip.keepWithNext ? roomNeeded(strips, index + 1) : 0) : 0
}

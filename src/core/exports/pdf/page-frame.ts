import type { PdfDocument, PdfHead } from '../pdf-document'
import { withoutGaps } from './blocks'
import { colors, tones } from './palette'
import { drawStacked, heightOf, type Pen, type Strip } from './pen'

const inset = 13
const logoSide = 50
const asideWidth = 124

export function headBand(pen: Pen, { title, lines, pill, aside = [] }: PdfHead): Strip {
  const logoX = pen.width - inset - logoSide
  const asideX = logoX - 10 - asideWidth
  const width = (aside.length ? asideX : logoX) - 10 - inset
  const light = { color: colors.brandSoft, maxLines: 2 }

  const badge = pill && pen.paragraph(pill.text, { size: 9, bold: true, width, color: tones[pill.tone].strong })
  const badgeWidth = badge ? badge.width + 20 : 0
  const name = pen.paragraph(title, { ...light, size: 18, bold: true, color: colors.white, width: width - badgeWidth })
  const texts = [name, ...withoutGaps(lines).map(line => pen.paragraph(line, { ...light, size: 8.5, width }))]
  const asides = aside.map(line => pen.paragraph(line, { ...light, size: 8, width: asideWidth - 14 }))
  const height = Math.max(heightOf(texts), heightOf(asides) + 14, logoSide) + 2 * inset

  return {
    height,
    draw(y) {
      const centred = (partHeight: number) => y + (height - partHeight) / 2
      pen.box(0, y, pen.width, height, { fill: colors.band, radius: 10 })
      const top = centred(heightOf(texts))
      drawStacked(texts, inset, top)
      if (pill && badge) {
        pen.box(inset + name.width + 10, top + 4, badgeWidth, 19, { fill: tones[pill.tone].soft, radius: 10 })
        badge.draw(inset + name.width + 20, top + 7)
      }
      if (asides.length) {
        const boxHeight = heightOf(asides) + 14
        pen.box(asideX, centred(boxHeight), asideWidth, boxHeight, { fill: colors.bandBox, radius: 8 })
        drawStacked(asides, asideX + 7, centred(boxHeight) + 7)
      }
      pen.box(logoX, centred(logoSide), logoSide, logoSide, { fill: colors.white, radius: 8 })
      pen.logo(logoX + 6, centred(logoSide) + 6, logoSide - 12)
    },
  }
}

export const footerHeight = ({ footer }: PdfDocument) => (footer?.note ? 26 : 15)

export function drawFooter(pen: Pen, { footer = {}, english }: PdfDocument, y: number, page: number, pages: number) {
  const number = english ? `Page ${page} of ${pages}` : `صفحة ${page} من ${pages}`
  const style = { size: 7.5, color: colors.muted, width: pen.width, maxLines: 1 }
  pen.box(0, y, pen.width, 0.6, { fill: colors.line })
  pen.paragraph(footer.start ?? '', style).draw(0, y + 4)
  pen.paragraph(footer.middle ?? '', { ...style, align: 'center' }).draw(0, y + 4)
  pen.paragraph((footer.beforePageNumber ?? '') + number, { ...style, align: 'end' }).draw(0, y + 4)
  pen.paragraph(footer.note ?? '', { ...style, align: 'center' }).draw(0, y + 15)
}

import { logoPaths } from '../../theme/logo-paths'
import { colors } from './palette'
import { typeset } from './typeset'

interface TextStyle {
  size: number
  /** The width of its box, in which it wraps and is aligned. */
  width: number
  bold?: boolean
  color?: string
  align?: 'start' | 'center' | 'end'
  maxLines?: number
}

export interface Paragraph {
  /** Of its longest line. */
  width: number
  height: number
  draw(x: number, y: number): void
}

/** A slice of the page's whole width that no page break divides. */
export interface Strip {
  height: number
  draw(y: number): void
  /** Left free above it, except at the top of a page. */
  gap?: number
  keepWithNext?: boolean
  /** Drawn above it when it opens a page: a table's titles. */
  repeats?: Strip
}

/** pdfkit has no public way to ask which signs a font has. */
type WithFont = { _font: { font: { hasGlyphForCodePoint(codePoint: number): boolean } } }

const lineHeight = 1.45

/** For what people type and the font lacks. Other such letters print as a question mark, and pictures not at all. */
const standIns = new Map(
  Object.entries({ '﷼': 'ريال', چ: 'ج', گ: 'ك', ک: 'ك', ی: 'ي', پ: 'ب', ڤ: 'ف', '→': '-', '←': '-', '−': '-' }),
)

/** Draws on the current page. Every x is counted from the margin where reading starts, so blocks serve both directions. */
export class Pen {
  private readonly widths = { regular: new Map<string, number>(), bold: new Map<string, number>() }

  constructor(
    private readonly pdf: PDFKit.PDFDocument,
    private readonly margin: number,
    /** Between the margins. */
    readonly width: number,
    private readonly rightToLeft: boolean,
  ) {}

  paragraph(text: string | number, style: TextStyle): Paragraph {
    const { size, width, color = colors.ink, align = 'start', maxLines = 12 } = style
    const face = style.bold ? 'bold' : 'regular'
    const measure = (piece: string) => this.widthOf(piece, face) * size
    const lines = typeset(this.printable(String(text)), width, maxLines, measure).map(pieces => ({
      pieces,
      width: pieces.reduce((sum, piece) => sum + measure(piece), 0),
    }))
    const indent = { start: 0, center: 0.5, end: 1 }[align]
    return {
      width: Math.max(...lines.map(line => line.width)),
      height: lines.length * size * lineHeight,
      draw: (x, y) => {
        this.pdf.font(face).fontSize(size).fillColor(color)
        lines.forEach((line, index) => {
          let left = this.leftOf(x + (width - line.width) * indent, line.width)
          const baseline = y + size * (index * lineHeight + 1)
          for (const piece of line.pieces) {
            if (piece !== ' ') this.pdf.text(piece, left, baseline, { lineBreak: false, baseline: 'alphabetic' })
            left += measure(piece)
          }
        })
      },
    }
  }

  box(x: number, y: number, width: number, height: number, look: { fill: string; border?: boolean; radius?: number }) {
    const left = this.leftOf(x, width)
    if (look.radius) this.pdf.roundedRect(left, y, width, height, Math.min(look.radius, height / 2, width / 2))
    else this.pdf.rect(left, y, width, height)
    if (look.border) this.pdf.lineWidth(0.6).fillAndStroke(look.fill, colors.line)
    else this.pdf.fill(look.fill)
  }

  /** The app's mark, in a square of the given side. */
  logo(x: number, y: number, side: number) {
    this.pdf.save()
    this.pdf.translate(this.leftOf(x, side) + side / 26, y).scale(side / 52)
    this.pdf.path(logoPaths.letter).lineWidth(7).lineCap('round').stroke('#2c7b37')
    this.pdf.path(logoPaths.nut).fill('#343499', 'even-odd')
    this.pdf.restore()
  }

  private leftOf(x: number, width: number) {
    return this.margin + (this.rightToLeft ? this.width - x - width : x)
  }

  /** At size 1. Shaping is the slow part of a long table, whose words recur. */
  private widthOf(piece: string, face: 'regular' | 'bold') {
    const width = this.widths[face].get(piece) ?? this.pdf.font(face).fontSize(1).widthOfString(piece)
    this.widths[face].set(piece, width)
    return width
  }

  private printable(text: string) {
    const { font } = (this.pdf.font('regular') as unknown as WithFont)._font
    return text
      .replace(/\p{Cf}|\r/gu, '')
      .replace(/[^\s!-~ء-غف-ي]/gu, sign => {
        if (font.hasGlyphForCodePoint(sign.codePointAt(0) ?? 0)) return sign
        return standIns.get(sign) ?? (/[\p{L}\p{N}]/u.test(sign) ? '?' : '')
      })
      .replace(/[^\S\n]+/g, ' ')
      .trim()
  }
}

export const heightOf = (paragraphs: Paragraph[]) => paragraphs.reduce((sum, { height }) => sum + height, 0)

export function drawStacked(paragraphs: Paragraph[], x: number, top: number) {
  let y = top
  for (const paragraph of paragraphs) {
    paragraph.draw(x, y)
    y += paragraph.height
  }
}

import type { PdfBarChart, PdfBlock, PdfFact } from '../pdf-document'
import { colors, tones } from './palette'
import { drawStacked, heightOf, type Pen, type Strip } from './pen'
import { table } from './table'

type Block<Kind> = Extract<PdfBlock, { kind: Kind }>

const gutter = 7
const inset = 9
const card = { fill: colors.white, border: true, radius: 7 }

export function stripsOf(pen: Pen, block: PdfBlock): Strip[] {
  switch (block.kind) {
    case 'heading':
      return [heading(pen, block.text)]
    case 'note':
      return [note(pen, block)]
    case 'facts':
      return inRows(withoutGaps(block.facts), 2).map(row => facts(pen, row))
    case 'tiles':
      return inRows(block.tiles, block.perRow).map(row => tiles(pen, row))
    case 'chips':
      return chips(pen, block.chips)
    case 'bars':
      return [bars(pen, block.charts)]
    case 'totals':
      return [totals(pen, block)]
    case 'table':
      return block.rows.length || !block.empty
        ? table(pen, block)
        : [note(pen, { kind: 'note', text: block.empty, centred: true })]
  }
}

export const withoutGaps = <T>(items: (T | false | null | undefined)[] = []) => items.filter(Boolean) as T[]

const inRows = <T>(items: T[], perRow: number) =>
  Array.from({ length: Math.ceil(items.length / perRow) }, (_, row) => items.slice(row * perRow, (row + 1) * perRow))

const columnWidth = (pen: Pen, count: number) => (pen.width - gutter * (count - 1)) / count

function heading(pen: Pen, text: string): Strip {
  const title = pen.paragraph(text, { size: 13, bold: true, width: pen.width - 10, maxLines: 2 })
  return {
    height: title.height,
    gap: 14,
    keepWithNext: true,
    draw(y) {
      pen.box(0, y + 1, 3, 16, { fill: colors.brand, radius: 1.5 })
      title.draw(10, y)
    },
  }
}

function note(pen: Pen, { title, text, tone = 'neutral', centred }: Block<'note'>): Strip {
  const style = { width: pen.width - 2 * inset, align: centred ? 'center' : 'start' } as const
  const texts = [
    ...(title ? [pen.paragraph(title, { ...style, size: 10.5, bold: true, color: tones[tone].strong })] : []),
    pen.paragraph(text, { ...style, size: 9, maxLines: 24 }),
  ]
  const height = heightOf(texts) + 2 * inset
  return {
    height,
    gap: gutter,
    draw(y) {
      pen.box(0, y, pen.width, height, { ...card, fill: tones[tone].soft, border: tone === 'neutral' })
      drawStacked(texts, inset, y + inset)
    },
  }
}

function facts(pen: Pen, row: PdfFact[]): Strip {
  const width = columnWidth(pen, 2)
  const labelWidth = 74
  const cells = row.map(([label, value]) => ({
    label: pen.paragraph(`${label}:`, { size: 9, color: colors.muted, width: labelWidth - 4 }),
    value: pen.paragraph(String(value).trim() || '-', { size: 9, bold: true, width: width - labelWidth - 2 * inset }),
  }))
  const height = Math.max(...cells.flatMap(cell => [cell.label.height, cell.value.height])) + 14
  return {
    height,
    gap: gutter,
    draw(y) {
      cells.forEach(({ label, value }, index) => {
        const x = index * (width + gutter)
        pen.box(x, y, width, height, { ...card, fill: colors.panel })
        label.draw(x + inset, y + 7)
        value.draw(x + inset + labelWidth, y + 7)
      })
    },
  }
}

function tiles(pen: Pen, row: Block<'tiles'>['tiles']): Strip {
  const width = columnWidth(pen, row.length)
  const inner = { width: width - 2 * inset, maxLines: 3 }
  const cells = row.map(({ label, value, tone = 'neutral' }) => [
    pen.paragraph(label, { ...inner, size: 8, color: colors.muted }),
    pen.paragraph(value, { ...inner, size: 12, bold: true, color: tones[tone].strong }),
  ])
  const height = Math.max(...cells.map(heightOf)) + 14
  return {
    height,
    gap: gutter,
    draw(y) {
      cells.forEach((texts, index) => {
        pen.box(index * (width + gutter), y, width, height, card)
        drawStacked(texts, index * (width + gutter) + inset, y + 7)
      })
    },
  }
}

function chips(pen: Pen, texts: string[]): Strip[] {
  const rows: ((y: number) => void)[][] = []
  let used = Infinity
  for (const text of texts) {
    const label = pen.paragraph(text, { size: 8.5, bold: true, width: pen.width - 2 * inset, maxLines: 1 })
    const width = label.width + 2 * inset
    if (used + width > pen.width) {
      rows.push([])
      used = 0
    }
    const x = used
    rows.at(-1)?.push(y => {
      pen.box(x, y, width, 20, { fill: colors.brandSoft, radius: 10 })
      label.draw(x + inset, y + 4)
    })
    used += width + gutter
  }
  return rows.map(row => ({
    height: 20,
    gap: gutter,
    draw(y) {
      for (const chip of row) chip(y)
    },
  }))
}

function bars(pen: Pen, charts: PdfBarChart[]): Strip {
  const width = columnWidth(pen, charts.length)
  const inner = width - 2 * inset
  const height = 156

  function drawChart({ title, points, empty }: PdfBarChart, x: number, y: number) {
    pen.box(x, y, width, height, card)
    if (title) pen.paragraph(title, { size: 9, bold: true, width: inner, maxLines: 1 }).draw(x + inset, y + 7)
    const small = { color: colors.muted, align: 'center', maxLines: 2 } as const
    if (!points.length) pen.paragraph(empty, { ...small, size: 9, width: inner }).draw(x + inset, y + height / 2 - 6)

    const floor = y + height - 27
    const tallest = title ? 86 : 104
    const largest = Math.max(0, ...points.map(point => point.value)) || 1
    const slot = inner / points.length
    const barWidth = Math.min(42, slot * 0.7)
    const caption = { ...small, size: slot < 45 ? 6 : 7.5, width: slot - 2 }
    points.forEach(({ label, value, text }, index) => {
      const start = x + inset + index * slot
      const bar = Math.max(3, (value / largest) * tallest)
      const figure = pen.paragraph(text, caption)
      figure.draw(start + 1, floor - bar - figure.height - 1)
      pen.box(start + (slot - barWidth) / 2, floor - bar, barWidth, bar, { fill: colors.brand, radius: 3 })
      pen.paragraph(label, { ...caption, color: colors.ink }).draw(start + 1, floor + 3)
    })
  }

  return {
    height,
    gap: gutter,
    draw(y) {
      for (const [index, chart] of charts.entries()) drawChart(chart, index * (width + gutter), y)
    },
  }
}

function totals(pen: Pen, { lines, total }: Block<'totals'>): Strip {
  const width = columnWidth(pen, 2)
  const x = pen.width - width
  const rows = withoutGaps(lines)
  const rowHeight = 20
  const totalTop = inset + rows.length * rowHeight
  const height = totalTop + 34

  function drawLine([label, amount]: PdfFact, y: number, isTotal = false) {
    const style = { size: isTotal ? 12 : 9.5, width: width - 28, maxLines: 1 }
    pen.paragraph(label, { ...style, bold: isTotal }).draw(x + 14, y)
    pen.paragraph(amount, { ...style, bold: true, align: 'end' }).draw(x + 14, y)
  }

  return {
    height,
    gap: 12,
    draw(y) {
      pen.box(x, y, width, height, card)
      for (const [index, row] of rows.entries()) drawLine(row, y + inset + index * rowHeight)
      pen.box(x + 6, y + totalTop, width - 12, 28, { fill: colors.brandSoft, radius: 5 })
      drawLine(total, y + totalTop + 5, true)
    },
  }
}

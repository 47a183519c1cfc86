import type { PdfCell, PdfColumn, PdfTable } from '../pdf-document'
import { colors, tones } from './palette'
import type { Pen, Strip } from './pen'

export function table(pen: Pen, { columns: given, rows, dense, maxLines }: PdfTable): Strip[] {
  // A row with more cells than there are titles gets its columns, so that nothing is lost.
  const count = rows.reduce((most, row) => Math.max(most, row.length), given.length)
  const columns = placeColumns(
    Array.from({ length: count }, (_, index) => given[index] ?? '').map(column =>
      typeof column === 'string' ? { title: column } : column,
    ),
    pen.width,
  )
  const [size, padding] = dense ? [7, 3] : [8.5, 5]

  function strip(cells: readonly PdfCell[], fill: string): Strip {
    const texts = columns.map(({ x, width, centred }, index) => {
      const cell = cells[index] ?? ''
      const { text, tone = 'neutral', bold } = typeof cell === 'object' ? cell : { text: cell }
      const align = centred ? 'center' : 'start'
      const style = { size, bold, maxLines, align, color: tones[tone].strong, width: width - 2 * padding } as const
      return { x, paragraph: pen.paragraph(text, style) }
    })
    const height = Math.max(...texts.map(({ paragraph }) => paragraph.height)) + 2 * padding
    return {
      height,
      draw(y) {
        pen.box(0, y, pen.width, height, { fill, border: true })
        for (const { x, paragraph } of texts) {
          if (x > 0) pen.box(x, y, 0.5, height, { fill: colors.line })
          paragraph.draw(x + padding, y + (height - paragraph.height) / 2)
        }
      },
    }
  }

  const titles = strip(
    columns.map(({ title }) => ({ text: title, bold: true })),
    colors.brandSoft,
  )
  return [
    { ...titles, gap: 7, keepWithNext: rows.length > 0 },
    ...rows.map((row, index) => ({ ...strip(row, index % 2 ? colors.panel : colors.white), repeats: titles })),
  ]
}

function placeColumns(columns: PdfColumn[], tableWidth: number) {
  const free = columns.reduce((rest, { width = 0 }) => rest - width, tableWidth)
  const shares = columns.reduce((sum, { width, share = 1 }) => sum + (width ? 0 : share), 0)
  let next = 0
  return columns.map(column => {
    const placed = { ...column, x: next, width: column.width ?? (free * (column.share ?? 1)) / shares }
    next += placed.width
    return placed
  })
}

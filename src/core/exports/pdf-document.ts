/**
 * A PDF as plain data, for `toPdf`. Texts are given as they are read: the writer joins the letters, wraps the lines,
 * and keeps dates, phones, part numbers and signed amounts from turning round. A `false` block or line is left out.
 *
 *     toPdf({
 *       title: 'فاتورة التاجر INV-7',
 *       head: { title: 'فاتورة التاجر', lines: ['رقم الفاتورة: INV-7'], pill: { text: 'مدفوع', tone: 'success' } },
 *       footer: { start: 'برنتوفا - فاتورة إلكترونية', beforePageNumber: `${exportedAt} | ` },
 *       blocks: [
 *         { kind: 'heading', text: 'بنود الفاتورة' },
 *         { kind: 'table', columns: [{ title: 'المنتج', share: 3 }, 'الكمية'], rows: [['فلتر زيت', 2]] },
 *         hasNote && { kind: 'note', text: note },
 *       ],
 *     })
 *
 * gallery/sample-documents.ts uses every block.
 */
export interface PdfDocument {
  /** The title, author and creator among the file's properties; they are not printed. */
  title: string
  author?: string
  creator?: string
  landscape?: boolean
  /** Runs from the left, and numbers its pages in English. */
  english?: boolean
  head: PdfHead
  /** Pages are numbered with or without it. */
  footer?: PdfFooter
  blocks: Optional<PdfBlock>[]
}

type Optional<T> = T | false | null | undefined

export type PdfTone = 'neutral' | 'success' | 'info' | 'warning' | 'danger' | 'accent'

/** The dark band with the logo. */
export interface PdfHead {
  title: string
  lines?: Optional<string>[]
  pill?: { text: string; tone: PdfTone }
  /** Lines in a small box beside the logo: when and by whom it was made. */
  aside?: string[]
  firstPageOnly?: boolean
}

export interface PdfFooter {
  start?: string
  middle?: string
  /** Stands directly before "صفحة 1 من 3", so it brings its own separator. */
  beforePageNumber?: string
  /** A centred line under the others. */
  note?: string
}

export type PdfFact = readonly [label: string, value: string | number]

export type PdfBlock =
  /** Stays on one page with the start of what follows. */
  | { kind: 'heading'; text: string }
  /** A panel of text: a summary, a warning, "nothing here". */
  | { kind: 'note'; text: string; title?: string; tone?: PdfTone; centred?: boolean }
  /** Two to a row; an empty value prints a dash. */
  | { kind: 'facts'; facts: Optional<PdfFact>[] }
  /** Figures. Those of a shorter last row share its whole width. */
  | { kind: 'tiles'; perRow: number; tiles: { label: string; value: string | number; tone?: PdfTone }[] }
  | { kind: 'chips'; chips: string[] }
  /** One chart, or several side by side. */
  | { kind: 'bars'; charts: PdfBarChart[] }
  | { kind: 'totals'; lines: Optional<PdfFact>[]; total: PdfFact }
  | PdfTable

export interface PdfBarChart {
  title?: string
  /** `text` stands above the bar. About eight fit. */
  points: { label: string; value: number; text: string }[]
  /** Said when there are no points. */
  empty: string
}

/** The first column stands at the start, and the titles are repeated on every page. */
export interface PdfTable {
  kind: 'table'
  columns: (string | PdfColumn)[]
  /** A short row is filled up with empty cells. */
  rows: readonly (readonly PdfCell[])[]
  /** Said in place of a table without rows. */
  empty?: string
  /** Small type, for many columns. */
  dense?: boolean
  /** A longer cell ends in an ellipsis. */
  maxLines?: number
}

export interface PdfColumn {
  title: string
  /** In points. Columns without one divide the rest by their `share`, which is 1 unless given. */
  width?: number
  share?: number
  centred?: boolean
}

export type PdfCell = string | number | null | undefined | { text: string; tone?: PdfTone; bold?: boolean }

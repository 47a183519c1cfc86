import type { PdfDocument, PdfTone } from '@/core/exports/pdf-document'
import type { SheetRows } from '@/core/exports/sheets'
import { toPdf } from '@/core/exports/to-pdf'
import { formatDay } from '@/core/time/dates'
import { formatDate } from '@/core/time/time'
import {
  changeText,
  type DescribedMovement,
  type MovementKind,
  movementKinds,
  timesOf,
} from '@/data/merchant/inventory/movement-labels'

export const dayOf = (time?: Date | null) => (time ? formatDate(time, 'dd-MM-yyyy') : '')
export const clockOf = (time: Date | null) => (time ? formatDate(time, 'HH:mm') : '')

export const movementsFileName = (extension: string) =>
  `inventory_movements_${formatDate(new Date(), 'yyyyMMdd_HHmm')}.${extension}`

const csvTitles = [
  'رقم',
  'نوع الحركة',
  'اسم المنتج',
  'رقم القطعة / SKU',
  'الفرع',
  'الكمية قبل',
  'الكمية بعد',
  'التغيير',
  'بواسطة',
  'المرجع',
  'الملاحظة',
  'التاريخ',
  'الوقت',
]

/** By kind, and the newest first within a kind; a movement takes one line. */
export function movementsSheet(movements: readonly DescribedMovement[]): SheetRows {
  const rankOf = ({ kind }: DescribedMovement) => Object.keys(movementKinds).indexOf(kind)
  const rows = [...movements]
    .sort((one, other) => rankOf(one) - rankOf(other) || Number(other.createdAt) - Number(one.createdAt))
    .map((movement, index) => [
      index + 1,
      movement.label,
      movement.productName,
      movement.sku,
      movement.branchName,
      movement.beforeQuantity,
      movement.afterQuantity,
      changeText(movement.change),
      movement.performer,
      movement.reference,
      movement.note,
      // Where Windows writes the month first, 06-12 would become the 12th of June.
      formatDay(movement.createdAt),
      clockOf(movement.createdAt),
    ])
  return [
    csvTitles,
    ...rows.map(row => row.map(cell => (typeof cell === 'string' ? cell.replace(/[\r\n]/g, ' ') : cell))),
  ]
}

const counted: [tile: string, kind: MovementKind, tone: PdfTone][] = [
  ['الإضافات', 'added', 'success'],
  ['الصرف', 'issued', 'info'],
  ['التالف', 'damaged', 'danger'],
  ['الجرد', 'counted', 'warning'],
  ['التحويلات', 'transferred', 'accent'],
]

const pdfColumns = [
  { title: '#', width: 22, centred: true },
  { title: 'التاريخ', width: 52, centred: true },
  { title: 'الوقت', width: 35, centred: true },
  { title: 'المنتج', share: 1.8 },
  { title: 'SKU / رقم القطعة', share: 1.25 },
  { title: 'الفرع' },
  { title: 'نوع الحركة', width: 52, centred: true },
  { title: 'قبل', width: 30, centred: true },
  { title: 'بعد', width: 30, centred: true },
  { title: 'التغير', width: 34, centred: true },
  { title: 'بواسطة', share: 1.1 },
  { title: 'الملاحظة', share: 1.7 },
  { title: 'المرجع', share: 1.2 },
]

export const buildInventoryMovementsPdf = (movements: readonly DescribedMovement[], storeName: string) =>
  toPdf(movementsDocument(movements, storeName))

function movementsDocument(movements: readonly DescribedMovement[], storeName: string): PdfDocument {
  const title = 'تقرير حركات المخزون'
  const exportedAt = formatDate(new Date(), 'dd-MM-yyyy HH:mm')
  const { from, to } = timesOf(movements)
  const branches = [...new Set(movements.map(movement => movement.branchName.trim()))].filter(Boolean)
  return {
    title,
    author: 'برنتوفا',
    landscape: true,
    head: {
      title,
      lines: [
        `المتجر: ${storeName.trim() || 'متجر برنتوفا'}`,
        branches.length === 1 && `الفرع: ${branches[0]}`,
        !!from && `الفترة: ${dayOf(from)} إلى ${dayOf(to)}`,
        `عدد الحركات: ${movements.length}`,
        `تاريخ التصدير: ${exportedAt}`,
      ],
    },
    footer: {
      start: 'برنتوفا - تقرير حركات المخزون',
      beforePageNumber: `${exportedAt} | `,
      note: 'تم إنشاء هذا التقرير إلكترونيًا من نظام برنتوفا',
    },
    blocks: [
      {
        kind: 'tiles',
        perRow: 6,
        tiles: [
          { label: 'إجمالي الحركات', value: movements.length },
          ...counted.map(([label, kind, tone]) => ({
            label,
            tone,
            value: movements.filter(one => one.kind === kind).length,
          })),
        ],
      },
      {
        kind: 'table',
        dense: true,
        maxLines: 3,
        empty: 'لا توجد حركات مخزون في الفترة المحددة',
        columns: pdfColumns,
        rows: movements.map((movement, index) => [
          index + 1,
          dayOf(movement.createdAt) || '-',
          clockOf(movement.createdAt) || '-',
          movement.productName,
          movement.sku?.trim() || '-',
          movement.branchName.trim() || '-',
          { text: movement.label, tone: counted.find(([, kind]) => kind === movement.kind)?.[2] },
          movement.beforeQuantity ?? '-',
          movement.afterQuantity ?? '-',
          { text: changeText(movement.change), tone: movement.change < 0 ? 'danger' : 'success' },
          movement.performer,
          movement.note || '-',
          movement.reference || '-',
        ]),
      },
    ],
  }
}

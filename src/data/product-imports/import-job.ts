import { firstCode, firstMap, firstText, type JsonMap } from '@/core/read/read'
import { firstCount } from '@/core/read/records'

function readJob(map: JsonMap) {
  return {
    id: firstText(map, 'publicId', 'id'),
    status: firstText(map, 'status'),
    isCompleted: ['COMPLETED', 'PARTIALLY_COMPLETED'].includes(firstCode(map, 'status')),
    hasFailed: ['FAILED', 'CANCELLED'].includes(firstCode(map, 'status')),
    fileName: firstText(map, 'originalFileName', 'file_name'),
    branchId: firstText(map, 'branchId'),
    branchPublicId: firstText(map, 'branchPublicId'),
    totalRows: firstCount(map, 'totalRows'),
    validRows: firstCount(map, 'validRows'),
    invalidRows: firstCount(map, 'invalidRows', 'error_rows'),
    importedRows: firstCount(map, 'importedRows'),
    skippedRows: firstCount(map, 'skippedRows'),
    completedAt: firstText(map, 'completedAt'),
  }
}

/** A spreadsheet that the server has read; its valid rows become listings once it is confirmed. */
export type ImportJob = ReturnType<typeof readJob>
export const ImportJob = { fromMap: readJob }

function readRow(map: JsonMap) {
  const cells = firstMap(map, 'normalizedData', 'rawData')
  return {
    rowNumber: firstText(map, 'rowNumber'),
    isValid: map.status === 'VALID',
    errorSummary: firstText(map, 'errorSummary'),
    productName: firstText(cells, 'product_name'),
    partNumber: firstText(cells, 'part_number'),
    category: firstText(cells, 'category'),
    condition: firstText(cells, 'condition_type'),
    price: firstText(cells, 'price_yer'),
    quantity: firstText(cells, 'stock_quantity'),
    branch: firstText(cells, 'branch'),
  }
}

export type ImportRow = ReturnType<typeof readRow>
export const ImportRow = { fromMap: readRow }

/** The headings that the server knows, in any order. It refuses a file with others. */
export const importColumns = [
  { name: 'product_name', meaning: 'اسم المنتج' },
  { name: 'price_yer', meaning: 'السعر بالريال، مثل 15900' },
  { name: 'stock_quantity', meaning: 'الكمية' },
  { name: 'part_number', meaning: 'رقم القطعة (اختياري)' },
  { name: 'category', meaning: 'الفئة (اختياري)' },
  { name: 'condition_type', meaning: 'NEW أو USED (اختياري)' },
]

export const spreadsheetExtensions = ['xlsx', 'xls', 'csv']

const statuses = new Map<string, { label: string; tone: 'neutral' | 'info' | 'success' | 'warning' | 'error' }>([
  ['UPLOADED', { label: 'بانتظار القراءة', tone: 'neutral' }],
  ['READY_TO_CONFIRM', { label: 'جاهز للتأكيد', tone: 'info' }],
  ['READY_TO_IMPORT', { label: 'جاهز للاستيراد', tone: 'info' }],
  ['VALIDATION_FAILED', { label: 'به صفوف غير صالحة', tone: 'warning' }],
  ['COMPLETED', { label: 'مكتمل', tone: 'success' }],
  ['PARTIALLY_COMPLETED', { label: 'مكتمل جزئيًا', tone: 'warning' }],
  ['FAILED', { label: 'فشل', tone: 'error' }],
  ['CANCELLED', { label: 'ملغي', tone: 'neutral' }],
])

export const importStatus = ({ status }: ImportJob) =>
  statuses.get(status.trim().toUpperCase()) ?? ({ label: status || 'غير محدد', tone: 'neutral' } as const)

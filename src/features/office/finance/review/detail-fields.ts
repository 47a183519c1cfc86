import { type JsonMap, toDate, toNumber } from '@/core/read/read'
import { refundMethodLabel } from '@/data/after-sales/case-labels'
import {
  codeLabel,
  dateTimeText,
  financeStatusLabel,
  methodLabel,
  normalizeStatus,
} from '@/data/finance/finance-labels'
import { fieldsOf } from '@/data/finance/record-reach'
import { fileSize } from '@/ui/fields/app-file-field'

/** The first that a field's path matches names it; a field that none matches keeps its path. */
const labels: [path: RegExp, label: string][] = [
  [/^id$/, 'رقم السند'],
  [/paymentid/, 'رقم عملية الدفع'],
  [/uploadedbyuserid/, 'رافع السند'],
  [/fileurl|viewurl/, 'رابط فتح السند'],
  [/filename/, 'اسم الملف'],
  [/filetype|mimetype/, 'نوع الملف'],
  [/filesize/, 'حجم الملف'],
  [/status/, 'الحالة'],
  [/platformdiscount/, 'خصم تتحمله المنصة'],
  [/amount/, 'المبلغ'],
  [/createdat/, 'تاريخ الإنشاء'],
  [/updatedat/, 'آخر تحديث'],
  [/approvedat/, 'تاريخ الاعتماد'],
  [/rejectedat/, 'تاريخ الرفض'],
  [/organization/, 'المتجر / الورشة'],
  [/order/, 'الطلب'],
  [/paidat/, 'تاريخ الدفع'],
  [/number$/, 'المرجع'],
  [/reason/, 'السبب'],
  [/contactnote/, 'ملاحظة العميل للتواصل أو التحويل'],
  [/note/, 'ملاحظات'],
  [/description/, 'البيان'],
  [/customername/, 'العميل'],
  [/refundmethod/, 'طريقة الاسترداد'],
  [/method/, 'طريقة الدفع'],
  [/^branch/, 'الفرع'],
  [/^governorate/, 'المحافظة'],
  [/^city/, 'المدينة'],
  [/^district/, 'المديرية'],
  [/currency/, 'العملة'],
  [/periodstart/, 'بداية الفترة'],
  [/periodend/, 'نهاية الفترة'],
  [/sourcetype|^kind$/, 'نوع العملية'],
  [/direction/, 'الاتجاه'],
  [/debit/, 'مدين'],
  [/credit/, 'دائن'],
  [/pendingbalance/, 'معلق'],
  [/availablebalance/, 'متاح'],
  [/(settled|withdrawn)balance/, 'مسوى'],
]

function shownValue(path: string, text: string) {
  const size = path.includes('filesize') && toNumber(text)
  if (size && size > 0) return fileSize(size)
  if (path.includes('status')) return financeStatusLabel(normalizeStatus(text))
  if (path.includes('paymentmethod')) return methodLabel(text)
  // The customer's wallet here, which is filled by itself, is none that finance transfers to.
  if (path.includes('refundmethod')) return refundMethodLabel(text) || codeLabel(text)
  if (path.endsWith('at') && toDate(text)) return dateTimeText(toDate(text))
  return text.length > 240 ? `${text.slice(0, 240)}...` : codeLabel(text)
}

/** Fields that share a label stand in one line. */
function labelled(fields: [string, string][]) {
  const values = new Map<string, Set<string>>()
  for (const [path, text] of fields) {
    const plain = path.toLowerCase().replaceAll('_', '')
    const label = labels.find(([pattern]) => pattern.test(plain))?.[1] ?? path
    values.set(label, (values.get(label) ?? new Set<string>()).add(shownValue(plain, text)))
  }
  return [...values].map(([label, texts]) => [label, [...texts].join(' • ')] as const)
}

/** A provider and a branch are told by their names; their identifiers only clutter the line. An account stands apart. */
export function detailFields(raw: JsonMap) {
  const fields = fieldsOf(raw)
  const isNamed = fields.some(([path]) => /^organization.*name$/i.test(path))
  const isClutter = (path: string) =>
    (isNamed && /^(organization|branch)[._]?(public_?)?id$/i.test(path)) || /^payout_?account$/i.test(path)
  return labelled(fields.filter(([path]) => !isClutter(path)).slice(0, 30))
}

const isNote = ([path, text]: [string, string]) =>
  /note|remark|reason|reference|transaction|approved|rejected/i.test(path) &&
  !/file|publicid|storage|url|uploaded|paymentid|orderid|organization|ed_?at$/i.test(path) &&
  !/api\/v1\/files|base64/i.test(text)

export const noteFields = (raw: JsonMap) => labelled(fieldsOf(raw).filter(isNote).slice(0, 6))

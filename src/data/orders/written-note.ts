/** What a driver's app sends along with every step, for want of a note. */
export const plainStepNote = 'تحديث حالة من تطبيق برنتوفا'

/** What the app sends along with the office's steps and decisions. */
const officeNotes = [
  'Updated by admin',
  'Updated from admin product orders page',
  'تم اعتماد إثبات الدفع من صفحة إدارة المدفوعات',
  'تم رفض الإثبات من صفحة إدارة المدفوعات',
]

/** Lines that the checkout adds on how an order will be paid. The order itself tells that as it stands now. */
const paymentLine = /^\s*طريقة (التحصيل عند الاستلام:|الدفع: تحويل .*مع سند مرفق)/

/** The note remembers that a transfer, not cash, was agreed on for the handover. */
export const isTransferAtHandover = (note: string) =>
  /طريقة التحصيل عند الاستلام: تحويل|تحويل بنكي أو محفظة وقت الاستلام/.test(note)

/** A note as somebody wrote it, without what the app has added. */
export const writtenNote = (note: string) =>
  note
    .split('\n')
    .filter(line => !paymentLine.test(line) && ![plainStepNote, ...officeNotes].includes(line.trim()))
    .join('\n')
    .trim()

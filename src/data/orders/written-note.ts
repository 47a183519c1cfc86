/** What a driver's app sends along with every step, for want of a note. */
export const plainStepNote = 'تحديث حالة من تطبيق برنتوفا'

/** Lines that the checkout adds on how an order will be paid. The order itself tells that as it stands now. */
const paymentLine = /^\s*طريقة (التحصيل عند الاستلام:|الدفع: تحويل .*مع سند مرفق)/

/** A note as somebody wrote it, without what the app has added. */
export const writtenNote = (note: string) =>
  note
    .split('\n')
    .filter(line => !paymentLine.test(line) && line.trim() !== plainStepNote)
    .join('\n')
    .trim()

/**
 * The note of an order without the line that the checkout adds on how it will be paid. The order itself tells that as it
 * stands now, while the line stays as it was, whatever was paid since.
 */
export const writtenNote = (note: string) =>
  note
    .split('\n')
    .filter(line => !/^\s*طريقة (التحصيل عند الاستلام:|الدفع: تحويل .*مع سند مرفق)/.test(line))
    .join('\n')
    .trim()

import { attachmentTypeOf } from '@/core/files/attachment-types'

export const proofExtensions = ['jpg', 'jpeg', 'png', 'pdf']

/** Why a picked file cannot serve as the proof of a transfer. */
export function proofProblem({ name, bytes }: { name: string; bytes: Uint8Array }) {
  if (!bytes.length) return 'تعذر قراءة الملف'
  if (!attachmentTypeOf(name)) return 'نوع الملف غير مدعوم'
  return bytes.length > 3 * 1024 * 1024 ? 'حجم السند كبير، اختر ملف أقل من 3MB' : undefined
}

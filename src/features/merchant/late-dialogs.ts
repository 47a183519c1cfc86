import { go } from '@/core/routes/go'
import { showSnack } from '@/ui/feedback/snack'

// A long list shows its rows sooner without the dialogs, which are fetched when they are asked for.

export const sayUnreachable = () =>
  showSnack('تعذر الوصول إلى الخدمة مؤقتًا. تحقق من الاتصال وحاول مرة أخرى.', { tone: 'danger' })

type Question = Parameters<typeof import('@/ui/dialogs/confirm')['confirm']>[0]

export async function confirmLate(question: Question) {
  const file = await import('@/ui/dialogs/confirm').catch(sayUnreachable)
  return file?.confirm(question)
}

/** For what only the office can do: answers where a store looks for a button, and leads to whom it asks. */
export async function sayOnlySupport(title: string, message: string) {
  const question = { title, message, confirmLabel: 'التواصل مع الدعم', cancelLabel: 'إغلاق' }
  if (await confirmLate(question)) go('/help-center')
}

import { ApiException } from '@/core/http/api-exception'

/** Where it shows what became of a save without an answer. */
export const lookIn = 'قائمة الموظفين'

/** Words a failure for `FormDialog`: the first of `known` that the server's own message matches, else the usual reason. */
const refusal = (forbidden: string, known: [message: RegExp, said: string][]) => (reason: string, error: unknown) => {
  if (!(error instanceof ApiException) || error.unknownOutcome) return reason
  if (error.statusCode === 401) return 'انتهت الجلسة، يرجى تسجيل الدخول مرة أخرى'
  if (error.statusCode === 403) return forbidden
  return known.find(([message]) => message.test(error.message))?.[1] ?? reason
}

export const invitationRefusal = refusal('ليس لديك صلاحية لإضافة موظفين', [
  [/Organization owner cannot/, 'رقم الهاتف أو البريد الإلكتروني يخص مالك المتجر. أدخل بيانات الموظف نفسه.'],
  [
    /belong to different accounts|linked to another account/,
    'رقم الهاتف والبريد الإلكتروني لا يخصان الحساب نفسه. استخدم بيانات الموظف فقط أو اترك البريد فارغاً.',
  ],
  [/already|exist/i, 'هذا الموظف موجود مسبقًا ضمن فريق المتجر'],
])

export const changeRefusal = refusal('ليس لديك صلاحية لإدارة الموظفين', [
  [/Some employee permissions are not allowed/, 'تعذر الحفظ لأن بعض الصلاحيات غير مدعومة لهذا المتجر'],
])
